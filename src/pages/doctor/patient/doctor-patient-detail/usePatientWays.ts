import { insulinPlanEndpoints } from '@/api/insulinPlan'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import { tellNoPhone } from '@/components/pages/doctor/patient/doctor-patient-detail/whatIsMissing'

type Patient = Pick<TransferPatientInfo, 'BbsuserId' | 'UserId'> & { name?: string }

/** The ways from a patient's page to what else is kept under his account. */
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
  const [openAssistant] = useAction(async (present: Patient) => {
    const application = await loading.show('', getNew(insulinPlanEndpoints.getApplicationInfo))
    if (!application) return
    const { ReviewState } = application
    if (ReviewState === 1)
      screen.open('/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main', present)
    else
      screen.open('/pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce', {
        ReviewState,
      })
  })

  return {
    toInsulinDecisionAI: way(openAssistant),
    toPatientManage: way((present) =>
      screen.open('/pages/doctor/patient/doctor-patient-manage/doctor-patient-manage', present),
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
