import { endpoint } from '@/common/endpoint'
import type { GroupReference } from './patientGroup'
import type { GlucoseSlotStarts } from './glucoseTimeSlots'
import type { GlucoseTarget, SentTarget } from './sugarPlan'

/** The targets that a whole group can be given (mmol/L), besides the counselor's own values. */
export const groupTargets = [
  { name: '宽松', refer: 1, cqdxt: 7.8, cqgxt: 10, chdxt: 7.8, chgxt: 13.9 },
  { name: '一般', refer: 2, cqdxt: 6.1, cqgxt: 7.8, chdxt: 7.8, chgxt: 10 },
  { name: '严格', refer: 3, cqdxt: 4.4, cqgxt: 6.1, chdxt: 6.1, chgxt: 7.8 },
  { name: '妊娠', refer: 4, cqdxt: 3.9, cqgxt: 5.3, chdxt: 4.4, chgxt: 6.7 },
] as const satisfies (GlucoseTarget & { name: string })[]

/** What is set for every patient of a group at once. */
export const patientGroupSettingEndpoints = {
  setPatientGroupSugarRange: endpoint.postNew<GroupReference & SentTarget, void>(
    '/consultant/patientgroup/setPatientGroupSugarRange',
  ),
  setPatientGroupSugarTimeSlot: endpoint.postNew<GroupReference & GlucoseSlotStarts, void>(
    '/consultant/patientgroup/setPatientGroupSugarTimeSlot',
  ),
}
