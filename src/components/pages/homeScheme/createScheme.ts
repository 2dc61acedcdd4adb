import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo, type TransferPatientInfo } from '@/api/patientInfo'
import { patientReportEndpoints } from '@/api/patientReport'
import { reportOf } from '@/api/patientReportRules'
import { RequestFailure } from '@/common/failure'
import { getNew, postStore } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import { pause } from '@/platform/pause'

/** For at least this long, the user sees that a report is being made. */
const progressMs = 3000
export const progressShown = () => pause(progressMs)

/** Reports are stored by the patient's phone number. Without one, nobody could tell whose report it is. */
const nobody = () => new RequestFailure('unsent', 'The patient has no phone number', { text: '获取患者信息失败' })

/** Makes a report of the patient's diabetes record and stores it. Gives the phone number under which it is stored. */
export async function createScheme({ BbsuserId, UserId }: Pick<TransferPatientInfo, 'BbsuserId' | 'UserId'>) {
  await progressShown()
  const info = await getNew(patientInfo.SugarManagerPlanGetPatientInfo, {
    BbsUserId: BbsuserId,
    UserID: UserId,
    bbsid: BbsuserId,
  })
  if (!info || checkEmpty(info.mobile)) throw nobody()
  const counselor = await getNew(patientDetailEndpoints.getBindConsultantInfo, { bbsid: BbsuserId }).catch(
    (failure: unknown) => {
      if (!(failure instanceof RequestFailure)) throw failure
    },
  )
  await postStore(patientReportEndpoints.CreatePatientReport, reportOf(info, counselor?.doc_name ?? ''))
  return info.mobile
}
