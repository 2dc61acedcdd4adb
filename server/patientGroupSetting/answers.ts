/*
 * Writes the same glucose targets or measuring periods to each patient of a counselor's group.
 * Both handlers find the patients through patientsIn and overwrite fields on the patients' own
 * records; nothing is noted on the group.
 */
import { patientGroupSettingEndpoints } from '@/api/patientGroupSetting'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { patientsIn } from '../patientGroup/groups'
import { timeSlotsOf } from '../glucoseTimeSlots/data'
import { targetOf } from '../sugarPlan/data'

/** Targets and measuring periods for all patients of a group. */
export default function patientGroupSetting({ newApi: { counselors } }: LocalServers) {
  counselors.on(
    patientGroupSettingEndpoints.setPatientGroupSugarRange,
    ({ wayId, dataId, cqg, cqd, chg, chd, refer }, counselor) => {
      // Checked before the loop, so a refused request changes no patient. Equal bounds are refused
      // too, such as 7 and 7.
      if (cqd >= cqg || chd >= chg) refuse(refusalCode.refused, '控糖目标不正确')
      const target = { cqgxt: cqg, cqdxt: cqd, chgxt: chg, chdxt: chd, refer }
      for (const patient of patientsIn(counselor, { wayId, dataId })) Object.assign(targetOf(patient), target)
    },
  )
  counselors.on(patientGroupSettingEndpoints.setPatientGroupSugarTimeSlot, ({ wayId, dataId, ...slots }, counselor) => {
    for (const patient of patientsIn(counselor, { wayId, dataId })) Object.assign(timeSlotsOf(patient), slots)
  })
}
