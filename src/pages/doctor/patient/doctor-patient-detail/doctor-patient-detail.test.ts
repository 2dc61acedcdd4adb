import { expect, it, onTestFinished, vi } from 'vitest'
import { createReading, readingsOf } from '../../../../../server/glucose/data'
import { chatsOf } from '../../../../../server/hub/chats'
import { attentionOf } from '../../../../../server/patientDetail/data'
import { careOf } from '../../../../../server/patientGroup/care'
import { meterOf } from '../../../../../server/glucoseMeter/data'
import type { Patient } from '../../../../../server/world/users'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { openChatApp } from '../../../../../testing/openChatApp'
import { openPatientPage } from '../../../../../testing/openPatientPage'
import { dietEndpoints } from '@/api/diet'
import { doctorGlucoseEndpoints } from '@/api/doctorGlucose'
import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import { sugarPlanEndpoints } from '@/api/sugarPlan'
import { events } from '@/common/events'
import type { UserId } from '@/common/ids'
import { state } from '@/common/stateStore'
import { notices } from '@/platform/dialogs'
import { addressFromOutside, openPage, pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { providePlugin } from '@/platform/plugins'

const route = '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail'
const relatives = '/pages/doctor/patient/doctor-patient-relative/doctor-patient-relative'
const reference = ({ id: BbsuserId, userNumber: UserId }: Patient) => ({ BbsuserId, UserId })

function twoPatients(): [Patient, Patient] {
  const { users } = servers.world
  const [first, second] = users.patientsOf(users.sample('counselor')).filter(({ phone }) => phone)
  if (!first || !second) throw new Error('The counselor has too few patients')
  for (const patient of [first, second]) careOf(patient).remark = ''
  return [first, second]
}

/** Answers like a server that looks at the community id alone. */
function answerProfile({ name: yhxm, phone: yhsj }: Patient, yhbh: UserId | 0 | undefined): void {
  const profile = { yhxm, yhsj, dlm0: 'ZQ947100001', yhbh }
  servers.newApi.onGet(patientDetailEndpoints.PatientDetail, () => [profile] as never)
}

it('never shows or saves the data of one patient under the name of another', async () => {
  const [slow, quick] = twoPatients()
  servers.faults.next(patientDetailEndpoints.PatientDetail, { delayMs: 300 })
  const app = await openPatientPage(0, slow)
  await openPage(route, reference(quick))
  await app.sees(quick.name)
  await pause(400)
  expect(app.text()).not.toContain(slow.name)

  await app.tap('编辑备注信息')
  await app.type('请输入备注名', '二床')
  await app.tap('确定')
  await eventually(() => expect(careOf(quick).remark).toBe('二床'))
  expect(careOf(slow).remark).toBe('')
  await app.tap('返回')
  await app.sees(slow.name)
  expect(app.text()).not.toContain('二床')
})

it('counts a reading that comes in as soon as it lists it', async () => {
  const patient = servers.world.users.sample('patient')
  const readings = readingsOf(patient)
  const app = await openPatientPage(0)
  await app.sees(`${readings.length}次`)
  const time = '2024-03-05 09:58:00'
  readings.unshift(createReading({ id: 1, patient, value: 2.9, period: '早餐后', time }))
  events.emit('readingsCame', {})
  await app.sees(`${readings.length}次`)
  await app.sees('2.9')
})

it('offers what the counselor may do with the patient in sight', async () => {
  const [own, other] = twoPatients()
  other.counselorId = undefined
  const app = await openPatientPage(0, own)
  await app.sees('重点关注')
  servers.faults.next(patientDetailEndpoints.getAction, { status: 500, times: 9 })
  await openPage(route, reference(other))
  await eventually(() => expect(app.text()).not.toContain('重点关注'))
  await app.tap('返回')
  await app.sees('重点关注')
})

it('shows the mark that the counselor has set on another phone once they come back to the patient', async () => {
  const [patient] = twoPatients()
  const app = await openPatientPage(0, patient)
  const isMarked = () => document.querySelector('.detail-header__attention')?.getAttribute('aria-pressed')
  await eventually(() => expect(isMarked()).toBe('false'))
  await app.tap('病历记录')
  await app.sees('新建记录')
  attentionOf(servers.world.users.sample('counselor')).add(patient.id)
  await app.tap('返回')
  await eventually(() => expect(isMarked()).toBe('true'))
})

it('asks again for what the counselor may do when the server has not said it', async () => {
  servers.faults.next(patientDetailEndpoints.getAction, { status: 500 })
  const app = await openPatientPage(0, twoPatients()[0])
  await app.tap('权限未读取，重试')
  await app.sees('给患者留言')
})

it('goes on with what the counselor may do once they have closed the page of another patient above', async () => {
  const [own, other] = twoPatients()
  other.counselorId = undefined
  const app = await openPatientPage(0, own)
  await app.tap('病历记录')
  await app.sees('新建记录')
  await openPage(route, reference(other)) // as a push does
  await eventually(() => expect(state.doctorPatientDetailPermisson.permission_cases).toBe(false))
  await app.tap('返回')
  await eventually(() => expect(state.doctorPatientDetailPermisson.permission_cases).toBe(true))
})

it('gives the page of another patient none of the rights that come late for the one below', async () => {
  const [own, other] = twoPatients()
  other.counselorId = undefined
  servers.faults.next(patientDetailEndpoints.getAction, { delayMs: 1000 })
  await openPatientPage(0, own)
  await openPage(route, reference(other)) // as a push does
  await pause(1500)
  expect(state.doctorPatientDetailPermisson.permission_cases).toBe(false)
})

it('looks up the user number of a patient who comes without one, and says when it cannot', async () => {
  const [patient] = twoPatients()
  servers.faults.next(patientInfo.getyhbh, { offline: true })
  const app = await openApp(pageUrl(route, { BbsuserId: patient.id }), { as: 'counselor' })
  await app.sees('获取用户信息失败,请重新打开界面')
  const plans = [...document.querySelectorAll('button')].find((button) => button.textContent.includes('血糖监测方案'))
  expect(plans?.disabled).toBe(true) // there is nobody whose plan it would be
  await app.tap('重试')
  await app.sees(patient.name)
  expect(plans?.disabled).toBe(false)
})

it('asks for the patient by all that is known of them, and holds to their number where the answer leaves it out', async () => {
  const [patient] = twoPatients()
  const { id: BbsuserId, userNumber, name } = patient
  answerProfile(patient, undefined)
  const app = await openPatientPage(0, patient)
  await app.sees('更多血糖数据')
  expect(servers.sentTo(patientDetailEndpoints.PatientDetail)).toEqual([
    { BbsUserId: String(BbsuserId), UserID: String(userNumber), bbsid: String(BbsuserId) },
  ])
  expect(servers.sentTo(doctorGlucoseEndpoints.Doctor_BloodSugarData)).toMatchObject([{ UserID: String(userNumber) }])

  await app.tap('血糖监测方案')
  await app.sees('测血方案')
  expect(app.text()).toContain(name)
})

it('asks for no readings by a number that the patient has no more', async () => {
  const [patient] = twoPatients()
  answerProfile(patient, 0)
  const app = await openPatientPage(0, patient)
  await app.sees('近期血糖 分享 暂无数据')
  expect(servers.sentTo(doctorGlucoseEndpoints.Doctor_BloodSugarData)).toEqual([])
})

it('shows the readings of a patient without an account, and writes no message to them', async () => {
  const [{ userNumber, name }] = twoPatients()
  const push = addressFromOutside(`${route}?BbsuserId=null&UserId=${userNumber}&SsoId=null&UserRemark=null`)
  const app = await openApp(push, { as: 'counselor' })
  await app.sees(name)
  expect(servers.sentTo(patientDetailEndpoints.getAutoReplyPatMessage)).toEqual([])
  expect(app.text()).not.toContain('权限未读取')
  await app.tap('病历记录')
  await app.sees('该患者未绑定手机号,某些功能不可用')
  await app.tap('确定')
  await app.tap('更多血糖数据')
  await app.sees('患者本次测量的外界因素')
  await app.tap('返回')
  await app.tap('更多血糖报告')
  await eventually(() => expect(app.texts('.glucose-days tbody tr').length).toBeGreaterThan(7))
  expect(servers.sentTo(sugarPlanEndpoints.WeekSuggest)).toEqual([]) // the plan of account 0 may be anybody's
})

it('knows of a meter that was bought and not bound, also when the counselor comes from a chat', async () => {
  const [{ id: BbsuserId }] = twoPatients()
  servers.faults.next(patientDetailEndpoints.getSourceName, { body: '{"code":200,"data":""}' })
  const app = await openApp(pageUrl(route, { BbsuserId }), { as: 'counselor' })
  await eventually(() => expect(app.texts('.meter-steps__done')).toEqual(['入手']))
})

it('shows and does nothing while the ids that it was opened with name two people', async () => {
  const [patient, other] = twoPatients()
  answerProfile(patient, patient.userNumber)
  const app = await openPatientPage(0, { ...patient, userNumber: other.userNumber })
  await app.sees('加载失败')
  expect(app.text()).not.toContain(patient.name)
  expect(servers.sentTo(doctorGlucoseEndpoints.Doctor_BloodSugarData)).toEqual([])
  const usable = [...document.querySelectorAll<HTMLElement>('.patient-detail button')].filter(
    (button) => !button.closest(':disabled, [role=tab]'),
  )
  expect(usable.map((button) => button.getAttribute('aria-label') ?? button.textContent)).toEqual(['返回', '重试'])
})

it("names the patient's meter in what is shared", async () => {
  const [patient] = twoPatients()
  const share = vi.fn()
  onTestFinished(providePlugin('Orvo-YouMengShare', { share }))
  servers.faults.next(patientDetailEndpoints.PatientDetail, { offline: true })
  const app = await openPatientPage(0, patient)
  await app.tap('重试')
  await app.tap('分享')
  await app.tap('微信好友')
  const meter = meterOf(patient)?.number
  expect(meter).toBeTruthy()
  expect(share.mock.lastCall?.[0]).toMatchObject({
    miniProgramPath: `pages/setting/glucose/glucoseDetail?yhbh=${patient.userNumber}&sbbh=${meter}`,
  })
})

it('calls the patient by their new name in the list, too', async () => {
  const [patient] = twoPatients()
  const app = await openApp(pageUrl('/pages/doctor/patient/doctor-patient-more/doctor-patient-more', { wayId: 5 }), {
    as: 'counselor',
  })
  await app.type('搜索患者', patient.name)
  document.querySelector<HTMLElement>('.search-field button')?.click()
  await app.tap(patient.name)
  await app.tap('编辑备注信息')
  await app.type('请输入备注名', '二床')
  await app.tap('确定')
  await app.sees('二床')
  await app.tap('返回')
  await app.sees(`（${patient.name}）`)
})

it('leaves the name that another phone has given the patient meanwhile', async () => {
  const [patient] = twoPatients()
  careOf(patient).remark = '二床'
  const app = await openPatientPage(0, patient)
  await app.tap('编辑备注信息')
  careOf(patient).remark = '三床'
  await app.tap('确定')
  await app.sees('三床')
  expect(careOf(patient).remark).toBe('三床')
})

it('says that nobody knows yet whose page it is, also where ward readings need the number of the patient', async () => {
  const [patient] = twoPatients()
  servers.faults.next(patientDetailEndpoints.PatientDetail, { offline: true })
  const app = await openPatientPage(0, patient)
  await app.sees('加载失败')
  await app.tap('院内')
  await eventually(() => document.querySelector<HTMLElement>('.patient-detail__cards .state-view__retry')!.click())
  await app.sees(patient.name)
  await app.sees('院内血糖')
})

it('lets counselors do what they may on a screen that they opened before that was known', async () => {
  const [patient] = twoPatients()
  servers.faults.next(patientDetailEndpoints.getAction, { delayMs: 1000 })
  const app = await openPatientPage(0, patient)
  await app.tap('病历记录')
  await app.sees('新建记录')
})

it('ends its indicator when the counselor leaves while cards load', async () => {
  const [patient] = twoPatients()
  const app = await openApp(pageUrl(relatives, { BbsuserId: patient.id }), { as: 'counselor' })
  await openPage(route, { ...reference(patient), tabIndex: 8 })
  await app.sees('更多运动数据')
  await eventually(() => expect(notices.loading).toBeUndefined())
  servers.faults.next(dietEndpoints.getEveryDietRecord, { delayMs: 500 })
  await app.tap('饮食')
  await eventually(() => expect(notices.loading).toBe('加载中'))
  await app.tap('返回')
  await eventually(() => expect(notices.loading).toBeUndefined())
})

it('passes on once what the server has to say to the patient', async () => {
  const [patient] = twoPatients()
  const { id: BbsuserId } = patient
  const app = await openChatApp(pageUrl(relatives, { BbsuserId }), { as: 'counselor' })
  const data = [{ MessageType: 1, content: '已看到您的血糖' }]
  servers.faults.next(patientDetailEndpoints.getAutoReplyPatMessage, { body: JSON.stringify({ code: 0, data }) })
  await openPage(route, reference(patient))
  const sent = () =>
    chatsOf(servers.world).all.flatMap(({ members, messages }) =>
      messages.filter(({ Content }) => Content === data[0]?.content).map(() => members.includes(BbsuserId)),
    )
  await eventually(() => expect(sent()).toEqual([true]))
  await app.tap('运动')
  await app.sees('更多运动数据')
  expect(sent()).toEqual([true])
})
