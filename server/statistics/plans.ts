/*
 * Sums up how one counselor's patients follow their test plans and who has advice on sport and
 * diet. The patients with a plan come from the group lists, get their planned and finished tests
 * from planTotalsOf and are sorted by the share they finished. That one sorted list feeds the
 * overall ratio and both the best and the weakest rows, which rowOf shapes for the page.
 */
import type { PatientPlans, PlanPatient } from '@/api/statistics'
import { readingsOf } from '../glucose/data'
import { planTotalsOf } from '../home/week'
import { patientsIn } from '../patientGroup/groups'
import { suggestionsOf } from '../sugarPlan/data'
import { type Counselor, type Patient, worldOf } from '../world/users'

const listLength = 5

/** How a counselor's patients keep to their plans. */
export function patientPlans(counselor: Counselor): PatientPlans {
  const patients = worldOf(counselor).users.patientsOf(counselor)
  const listed = (wayId: number) => patientsIn(counselor, { wayId, dataId: '0' })
  const planned = listed(11)
  // Best first: 9 of 10 tests (0.9) comes before 4 of 5 (0.8). The two lists of names below are
  // cut from the ends of this order, so they depend on it.
  const byDiligence = planned
    .map((patient) => ({ patient, ...planTotalsOf(patient) }))
    .sort((one, other) => other.finishPlanTime / other.planTime - one.finishPlanTime / one.planTime)
  // The week's ratio divides one total by the other, so patients with more planned tests weigh
  // more: 3 of 4 and 1 of 6 make 4 of 10, or 40%. With nothing planned the divisor becomes 1 and
  // the ratio 0.
  const sum = (field: 'planTime' | 'finishPlanTime') =>
    byDiligence.reduce((total, { [field]: times }) => total + times, 0)
  // A suggestion of the right kind whose DailySugges is empty does not count as advice.
  const isAdvised = (kind: string) => (patient: Patient) =>
    suggestionsOf(patient).some(({ SuggesTypeName, DailySugges }) => SuggesTypeName === kind && DailySugges.length)
  const sport = patients.filter(isAdvised('运动建议')).length
  const diet = patients.filter(isAdvised('饮食建议')).length

  // The first five patients are the good ones. The other list takes up to five from the end of
  // what remains, weakest first, so nobody is in both: of 7 patients it shows the 7th and then the
  // 6th.
  return {
    ExistPlanCount: planned.length,
    NotPlanCount: listed(12).length,
    ThisWeekPlainTest: planned.length,
    ThisWeekRealityTest: listed(13).length,
    LastWeekRealityTest: listed(14).length,
    ThisWeekRealityTestRatio: Number(((100 * sum('finishPlanTime')) / (sum('planTime') || 1)).toFixed(1)),
    RealityTestAvgRatio: 58.4,
    ExistSportPlanCount: sport,
    NotSportPlanCount: patients.length - sport,
    ExistDietPlanCount: diet,
    NotDietPlanCount: patients.length - diet,
    GoodOfPatientTestSugar: byDiligence.slice(0, listLength).map(rowOf),
    GeneralOfPatientTestSugar: byDiligence.slice(listLength).slice(-listLength).reverse().map(rowOf),
  }
}

const rowOf = ({
  patient,
  planTime,
  finishPlanTime,
}: {
  patient: Patient
  planTime: number
  finishPlanTime: number
}): PlanPatient => ({
  Bbsuserid: patient.id,
  UserId: patient.userNumber,
  SsoId: patient.ssoId,
  Name: patient.name,
  Count: finishPlanTime,
  Total: planTime,
  Unit: '周',
  HbA1c: estimatedHbA1c(patient),
})

/** Estimated from the mean glucose of three months. */
function estimatedHbA1c(patient: Patient): string {
  // Text that is no number becomes NaN, and the filter drops it together with 0; a single NaN
  // would spoil the mean.
  const values = readingsOf(patient)
    .map(({ xtsz }) => Number(xtsz))
    .filter((value) => value)
  // Without values this is 0 / 0, or NaN, which the length check below keeps out of the answer. A
  // mean of 8 gives (8 + 2.59) / 1.59, shown as "6.7%".
  const mean = values.reduce((total, value) => total + value, 0) / values.length
  return values.length ? `${((mean + 2.59) / 1.59).toFixed(1)}%` : ''
}
