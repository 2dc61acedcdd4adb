/*
 * Answers a counselor's requests about the blood pressure of one patient. Each handler first finds
 * the patient through `patientOf`, then reads or changes what the blood pressure data holds.
 * Getters and setters work on the same objects, so a target or plan that was set is what the next
 * request gets.
 */
import { doctorBloodPressureEndpoints } from '@/api/doctorBloodPressure'
import type { BbsuserId } from '@/common/ids'
import { pressurePlanOf, pressuresOf, pressureTargetOf } from '../bloodPressure/data'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import type { Counselor } from '../world/users'

/** The blood pressure of a counselor's patient, with the target and the plan that the counselor sets. */
export default function doctorBloodPressure({ newApi: { counselors } }: LocalServers) {
  const patientOf = (counselor: Counselor, id: BbsuserId) => patientFor(counselor, { BbsuserId: id })

  counselors.onGet(doctorBloodPressureEndpoints.listPatientBloodPressures, ({ page, pagesize, bbsuserid }, counselor) =>
    pageOf(pressuresOf(patientOf(counselor, bbsuserid)), page, pagesize),
  )

  counselors.onGet(
    doctorBloodPressureEndpoints.getBRStandard,
    ({ patbbs }, counselor) => pressureTargetOf(patientOf(counselor, patbbs)).target,
  )
  // The rest pattern keeps the patient's id out of the stored target. The target is replaced
  // whole: a field that the request omits is gone afterwards.
  counselors.on(doctorBloodPressureEndpoints.setBRStandard, ({ patbbs, ...target }, counselor) => {
    pressureTargetOf(patientOf(counselor, patbbs)).target = target
  })
  counselors.onGet(doctorBloodPressureEndpoints.getBRTestPlan, ({ patbbs }, counselor) =>
    pressurePlanOf(patientOf(counselor, patbbs)),
  )
  // Replaces the list of plans only; other fields of the plan object stay.
  counselors.on(doctorBloodPressureEndpoints.setBRTestPlan, ({ patbbs, plans }, counselor) => {
    pressurePlanOf(patientOf(counselor, patbbs)).plans = plans
  })
}
