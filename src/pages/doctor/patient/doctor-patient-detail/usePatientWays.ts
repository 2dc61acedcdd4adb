import { insulinPlanEndpoints } from '@/api/insulinPlan'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import * as toast from '@/common/toast'
import { tellNoPhone } from '@/components/pages/doctor/patient/doctor-patient-detail/whatIsMissing'
import { findSsoId } from '@/components/pages/doctor/patient/findSsoId'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

type Patient = Pick<TransferPatientInfo, 'BbsuserId' | 'UserId' | 'SsoId' | 'adminUserId'> & { name?: string }

/** Leads from a patient's page to what else is kept under the patient's account. */
export function usePatientWays(patient: () => Patient | undefined) {
  const screen = useScreen()

  /** A counselor whose patient has no account reads why there is nothing to see. */
  const way = (open: (patient: Patient) => void) => () => {
    const present = patient()
    if (!present) return
    if (checkEmpty(present.BbsuserId)) void tellNoPhone(screen)
    else open(present)
  }

  /** A counselor who is not admitted to the assistant yet is told about it. */
  const [openAssistant] = useAction(async ({ BbsuserId, UserId, name }: Patient) => {
    const application = await loading.show('', getNew(insulinPlanEndpoints.getApplicationInfo))
    if (!application) return
    const { ReviewState } = application
    if (ReviewState === 1)
      screen.open('/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main', {
        BbsuserId,
        UserId,
        name,
      })
    else
      screen.open('/pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce', {
        ReviewState,
      })
  })

  const [openOrders] = useAction(async (present: Patient) => {
    const { adminUserId, name: patientName } = present
    const ssoUserId = await loading.show('加载中', findSsoId(present))
    if (checkEmpty(ssoUserId)) return toast.show('未绑定手机号,该功能不可用')
    screen.open('/pages/doctor/patient/doctor-patient-order-list/doctor-patient-order-list', {
      ssoUserId,
      adminUserId,
      patientName,
    })
    trigger(umaAppDoctorEvent.patient_detail_workList)
  })

  return {
    toPatientOrderList: way(openOrders),
    toInsulinDecisionAI: way(openAssistant),
    toPatientManage: way(({ BbsuserId, UserId, name }) =>
      screen.open('/pages/doctor/patient/doctor-patient-manage/doctor-patient-manage', { BbsuserId, UserId, name }),
    ),
    toPatientCaseRecords: way(({ BbsuserId: bbsUserId, UserId: userId }) =>
      screen.open('/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records', {
        bbsUserId,
        userId,
      }),
    ),
    toPatientRelative: way(({ BbsuserId }) =>
      screen.open('/pages/doctor/patient/doctor-patient-relative/doctor-patient-relative', { BbsuserId }),
    ),
    toCustomreportList: way(({ BbsuserId: bbsUserId }) => {
      screen.open('/pages/report/patient-report-list/patient-report-list', { bbsUserId })
      trigger(umaAppDoctorEvent.patient_detail_reportList)
    }),
  }
}
