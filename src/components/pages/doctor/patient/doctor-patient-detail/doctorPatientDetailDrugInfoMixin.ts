import { patientDetailEndpoints } from '@/api/patientDetail'
import type { BbsuserId, UserId } from '@/common/ids'
import { post } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** The number of a case record's section on drugs. */
const drugSection = 4

/** Leads from a patient's readings to the drugs in their case records. To be called in setup. */
export function doctorPatientDetailDrugInfoMixin() {
  const screen = useScreen()

  /** Opens the first record with drugs in it. */
  const [getCaseRecord, isLooking] = useAction(async (BbsuserId: BbsuserId, UserId: UserId) => {
    const everything = { page: 1, pagesize: 10_000, start: '', end: '' }
    const records = await post(patientDetailEndpoints.binglijilu, { bbsuserid: BbsuserId, ...everything })
    if (!screen.isOnTop()) return
    const record = records.find((known) => known.records.some(({ lxbh }) => lxbh === drugSection))
    if (!record) return toast.show('暂无用药信息')
    screen.open('/pages/doctor/patient/doctor-patient-detail-detail/doctor-patient-detail-detail', {
      caseId: record.nid,
      bbsUserId: BbsuserId,
      userId: UserId,
      firstLxbh: drugSection,
    })
  })

  return { getCaseRecord, isLooking }
}
