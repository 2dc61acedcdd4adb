import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../testing/app'
import { bloodPressureEndpoints } from '@/api/bloodPressure'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { bodyMonitorEndpoints } from '@/api/bodyMonitor'
import { consultantChatEndpoints } from '@/api/chat'
import { checkoutEndpoints } from '@/api/checkout'
import { dietEndpoints } from '@/api/diet'
import { hospitalData } from '@/api/hospitalData'
import { membershipEndpoints } from '@/api/membership'
import { notify } from '@/api/notify'
import { patientInfo } from '@/api/patientInfo'
import { payEndpoints } from '@/api/shopPay'
import { sportEndpoints } from '@/api/sport'
import { teamEndpoints } from '@/api/team'
import { userInfo } from '@/api/userInfo'
import { vexaPumpEndpoints } from '@/api/vexaPump'
import { withdrawalEndpoints } from '@/api/withdrawal'
import { workloadEndpoints } from '@/api/workload'
import type { PlainUrl } from '@/platform/navigation'
import { setForeground } from '@/platform/screens'

const patientPage = '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail'

/** The address of a screen with something of the sample data to show. */
async function sampleAddress(route: string, as: string, more = ''): Promise<PlainUrl> {
  const answer = await servers.app.request(`/local/control/queries?as=${as}`)
  const queries = (await answer.json()) as Record<string, string>
  return `${route}?${queries[route] ?? ''}${more}` as PlainUrl
}

const ofPatient = [
  ['/pages/shop/order/detail', userInfo.orderDetail],
  ['/pages/shop/order/otherPayDetail', userInfo.orderDetail],
  ['/pages/shop/order/refundDetail', userInfo.orderReturnedDetail],
  ['/pages/shop/shop-pay/shop-pay', payEndpoints.GetPayOrderInfo],
  ['/pages/shop/shop-pay/shop-pay', payEndpoints.GetPaymentInfo],
  ['/pages/shop/shop-create-order/shop-create-order', checkoutEndpoints.LoadAddress],
  ['/pages/shop/account/integral', userInfo.allIntegral],
  ['/pages/quorvel-plus/quorvel-plus', membershipEndpoints.getUserPlusMembership],
  ['/pages/notify/notify-duolin/notify-letter', notify.GetUserLetter],
  ['/pages/notify/notify-duolin/notify-letter-details', notify.GetUserMessageList],
  ['/pages/glucose/glucose-hospital-detail/glucose-hospital-detail', hospitalData.GetInHospitalSettingInfo],
  ['/pages/patient/patient-base-info-show/patient-base-info-show', patientInfo.getUserDiabetesInfo],
  ['/pages/patient/patient-bloodpressure-list/patient-bloodpressure-list', bloodPressureEndpoints.getBRStandard],
] as const
const ofCounselor = [
  ['/pages/doctor/workload/workload-main/workload-main', workloadEndpoints.getWorkloadPanel],
  ['/pages/doctor/income/income-class', withdrawalEndpoints.GetTransferWorkload],
  ['/pages/doctor/withdraw/withdraw-index', withdrawalEndpoints.GetAdminUserWorkload],
  ['/pages/doctor/withdraw/withdraw-detail', withdrawalEndpoints.GetWithdrawalList],
  ['/pages/doctor/group/doctor-group-info/doctor-group-info', teamEndpoints.getMyTeam],
  ['/pages/chat/chat-doctor-list/chat-doctor-list', consultantChatEndpoints.getPatientChatList],
  [patientPage, hospitalData.GetInHosptialGlucoseTableDataMultiIdentity, '&tabIndex=4'],
  [patientPage, vexaPumpEndpoints.getBindInfo, '&tabIndex=5'],
  [patientPage, bodyFatEndpoints.getBodyFatData, '&tabIndex=6'],
  [patientPage, dietEndpoints.getEveryDietRecord, '&tabIndex=7'],
  [patientPage, sportEndpoints.getEverySportRecord, '&tabIndex=8'],
  [patientPage, bodyMonitorEndpoints.consultantGetBodyMonitorData, '&tabIndex=10'],
] as const

it.each([
  ...ofPatient.map(([route, endpoint]) => ({ as: 'patient' as const, route, endpoint, more: '' })),
  ...ofCounselor.map(([route, endpoint, more = '']) => ({ as: 'counselor' as const, route, endpoint, more })),
])('whoever comes back to $route has $endpoint.path asked again', async ({ as, route, endpoint, more }) => {
  const asked = () => servers.requests.filter(({ path }) => path === endpoint.path)
  await openApp(await sampleAddress(route, as, more), { as })
  await eventually(() => expect(asked().at(-1)?.status).toBe(200))
  const before = asked().length
  await eventually(() => {
    setForeground(false)
    setForeground(true)
    expect(asked().length).toBeGreaterThan(before)
  })
})
