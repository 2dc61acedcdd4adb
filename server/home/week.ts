/*
 * Builds the counselor's weekly report and one patient's plan totals. weekOf takes the marks of
 * the counselor's patients for two weeks. Last week's figures are counted from those marks, while
 * most of this week's are lengths of the lists that patientsIn returns. firstHandle adds single
 * readings, picked from the latest reading of each patient.
 */
import type { CounselorWeekStatistics, UrgentPatient, WeekPlanTotals } from '@/api/home'
import { type GlucoseLevel, glucoseText, valueText } from '@/api/glucoseRules'
import { submitted } from '../notify/data'
import { latestReadings } from '../patientGroup/data'
import { patientsIn } from '../patientGroup/groups'
import { glucoseMark, glucoseOfWeek, marksOfWeek } from '../patientGroup/weeks'
import { testPlanOf } from '../sugarPlan/data'
import { readTime, weekdayOf } from '../world/times'
import type { Counselor, Patient } from '../world/users'
import type { World } from '../world/world'

/** The share of all readings in the system that are on target. */
export const systemRate = 0.6137

/** A patient with the latest reading. */
interface Latest {
  patient: Patient
  value: string
  mark: GlucoseLevel
  time: string
}

/** How far a patient has come with this week's plan. Two readings for one planned test count once. */
export function planTotalsOf(patient: Patient): Required<WeekPlanTotals> {
  const readings = glucoseOfWeek(patient, 0)
  // Each test with a truthy Value becomes a key of day index and period name, such as "2 空腹". The
  // keys in done have the same form, so the plan's day index must count days as weekdayOf does.
  const planned = testPlanOf(patient)[1].flatMap(({ TimeLimits }, day) =>
    TimeLimits.filter(({ Value }) => Value).map(({ TimeLimitName }) => `${day} ${TimeLimitName}`),
  )
  // A reading outside the plan adds a key that matches no planned test: it raises the mark counts
  // below but not finishPlanTime.
  const done = new Set(readings.map(({ xtsjm, xgsjd }) => `${weekdayOf(readTime(xtsjm))} ${xgsjd}`))
  const count = (mark: string) => readings.filter(({ xtgd }) => xtgd === mark).length
  return {
    planTime: planned.length,
    finishPlanTime: planned.filter((test) => done.has(test)).length,
    normalTime: count('NORMAL'),
    highTime: count('HIGH'),
    lowTime: count('LOW'),
  }
}

export function weekOf(counselor: Counselor, kind: 'glucose' | 'pressure', world: World): CounselorWeekStatistics {
  const patients = world.users.patientsOf(counselor)
  // One inner array per patient, so that patients as well as single readings can be counted.
  const [thisWeek, lastWeek] = ([0, 1] as const).map((weeksAgo) =>
    patients.map((patient) => marksOfWeek[kind](patient, weeksAgo)),
  ) as [GlucoseLevel[][], GlucoseLevel[][]]
  // Counts patients, not readings: one with three low marks adds 1, and one with both low and high
  // marks adds to both figures.
  const had = (mark: GlucoseLevel) => lastWeek.filter((marks) => marks.includes(mark)).length
  /** The figure counts the patients whom its list shows. */
  const listed = (wayId: number) => patientsIn(counselor, { wayId, dataId: '0' }).length
  // Ids of patient lists, which differ by kind. Their order must match the names on the left.
  const [low, normal, high, planned, tested, testedBefore] =
    kind === 'glucose' ? ([6, 27, 7, 11, 13, 14] as const) : ([37, 38, 36, 34, 35, 33] as const)
  // An empty week gives 0 instead of NaN. [['normal', 'high'], ['normal']] gives 2/3.
  const ratio = (week: GlucoseLevel[][]) =>
    week.flat().length && week.flat().filter((mark) => mark === 'normal').length / week.flat().length

  return {
    LastWeekNormalSugarRatio: ratio(lastWeek),
    ThisWeekNormalSugarRatio: ratio(thisWeek),
    AllCountryNormalSugarRatio: systemRate,
    LastWeekLowSugarPatientCount: had('low'),
    ThisWeekLowSugarPatientCount: listed(low),
    LastWeekNormalSugarPatientCount: had('normal'),
    ThisWeekNormalSugarPatientCount: listed(normal),
    LastWeekHighSugarPatientCount: had('high'),
    ThisWeekHighSugarPatientCount: listed(high),
    AllPatient: patients.length,
    PlanTestSugarCount: listed(planned),
    RealityTestSugarCount: listed(tested),
    LastWeekTestSugarCount: listed(testedBefore),
    FirstHandle: firstHandle(patients, patientsIn(counselor, { wayId: 15, dataId: '0' })),
  }
}

/** The newest reading of each kind. Both reports show glucose here, also the one about blood pressure. */
function firstHandle(
  patients: readonly Patient[],
  newcomers: readonly Patient[],
): CounselorWeekStatistics['FirstHandle'] {
  if (!patients.length) return {}
  const latest = patients.flatMap((patient): Latest[] => {
    // A patient without a reading drops out here and cannot appear in any entry below.
    const [reading] = latestReadings(patient)
    if (!reading) return []
    return [{ patient, value: glucoseText(valueText(reading)), mark: glucoseMark(reading), time: reading.xtsjm }]
  })
  // Sorts the filtered copy, so latest keeps its order. A skip of 1 takes the second newest, which
  // keeps 未达标 from repeating 高血糖; with too few readings the result is undefined.
  const newest = (mark: GlucoseLevel, skip = 0): UrgentPatient | undefined => {
    const found = latest.filter((one) => one.mark === mark).sort((a, b) => b.time.localeCompare(a.time))[skip]
    return found && { name: found.patient.name, sugar: found.value, time: found.time }
  }
  // includes compares by identity, so both lists must hold the same Patient objects.
  const [joined] = latest
    .filter(({ patient }) => newcomers.includes(patient))
    .sort((a, b) => b.time.localeCompare(a.time))
  return {
    系统消息: { remark: submitted },
    低血糖: newest('low'),
    高血糖: newest('high'),
    未达标: newest('high', 1),
    新加入: joined && { name: joined.patient.name, sugar: joined.value, time: joined.time },
  }
}
