import type { CounselorWeekStatistics, UrgentPatient, WeekPlanTotals } from '@/api/home'
import { glucoseText, valueText } from '@/api/glucoseRules'
import { pressuresOf } from '../bloodPressure/data'
import { readingsOf } from '../glucose/data'
import { submitted } from '../notify/data'
import { patientsIn } from '../patientGroup/groups'
import { testPlanOf } from '../sugarPlan/data'
import { daysBefore, timeText } from '../world/times'
import type { Counselor, Patient } from '../world/users'
import type { World } from '../world/world'

type Mark = 'Low' | 'Normal' | 'High'

/** A reading of either kind. */
interface Judged {
  time: string
  value: string
  mark: Mark
}

const glucoseOf = (patient: Patient): Judged[] =>
  readingsOf(patient).map((reading) => ({
    time: reading.xtsjm,
    value: glucoseText(valueText(reading)),
    mark: ({ HIGH: 'High', LOW: 'Low' } as const)[String(reading.xtgd)] ?? 'Normal',
  }))

const pressureOf = (patient: Patient): Judged[] =>
  pressuresOf(patient).map(({ pressureTime, high, low, healthLevel }) => ({
    time: pressureTime,
    value: `${high}/${low}`,
    mark: healthLevel === 'low' ? 'Low' : healthLevel === 'normal' ? 'Normal' : 'High',
  }))

/** Weeks begin on Monday. */
function mondayOf(world: World, weeksAgo = 0): string {
  const now = world.now()
  return timeText(daysBefore(now, ((now.getDay() + 6) % 7) + 7 * weeksAgo))
}

/** How far a patient has come with this week's plan: a planned test counts once. */
export function planTotalsOf(patient: Patient, world: World): WeekPlanTotals {
  const readings = readingsOf(patient).filter(({ xtsjm }) => xtsjm >= mondayOf(world))
  const planned = testPlanOf(patient)[1].flatMap(({ TimeLimits }, day) =>
    TimeLimits.filter(({ Value }) => Value).map(({ TimeLimitName }) => `${day} ${TimeLimitName}`),
  )
  const done = new Set(
    readings.map(({ xtsjm, xgsjd }) => `${(new Date(xtsjm.replace(' ', 'T')).getDay() + 6) % 7} ${xgsjd}`),
  )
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
  const readings = patients.map((patient) => ({
    patient,
    all: kind === 'glucose' ? glucoseOf(patient) : pressureOf(patient),
  }))
  const between = (from: string, to: string) =>
    readings.map(({ all }) => all.filter(({ time }) => time >= from && time < to)).filter((some) => some.length)
  const thisWeek = between(mondayOf(world), '9')
  const lastWeek = between(mondayOf(world, 1), mondayOf(world))
  const endedWith = (week: Judged[][], mark: Mark) => week.filter(([latest]) => latest?.mark === mark).length
  /** As many as the list behind the figure shows. */
  const listed = (wayId: number) => patientsIn(counselor, { wayId, dataId: '0' }).length
  const [low, normal, high, planned, tested, testedBefore] =
    kind === 'glucose' ? ([6, 27, 7, 11, 13, 14] as const) : ([37, 38, 36, 34, 35, 33] as const)
  const ratio = (week: Judged[][]) =>
    week.length ? week.flat().filter(({ mark }) => mark === 'Normal').length / week.flat().length : 0

  return {
    LastWeekNormalSugarRatio: ratio(lastWeek),
    ThisWeekNormalSugarRatio: ratio(thisWeek),
    AllCountryNormalSugarRatio: 0.6137,
    LastWeekLowSugarPatientCount: endedWith(lastWeek, 'Low'),
    ThisWeekLowSugarPatientCount: listed(low),
    LastWeekNormalSugarPatientCount: endedWith(lastWeek, 'Normal'),
    ThisWeekNormalSugarPatientCount: listed(normal),
    LastWeekHighSugarPatientCount: endedWith(lastWeek, 'High'),
    ThisWeekHighSugarPatientCount: listed(high),
    AllPatient: patients.length,
    PlanTestSugarCount: listed(planned),
    RealityTestSugarCount: listed(tested),
    LastWeekTestSugarCount: listed(testedBefore),
    FirstHandle: firstHandle(patients, patientsIn(counselor, { wayId: 15, dataId: '0' })),
  }
}

/** The newest of each kind. Both reports speak of glucose here. */
function firstHandle(
  patients: readonly Patient[],
  newcomers: readonly Patient[],
): CounselorWeekStatistics['FirstHandle'] {
  if (!patients.length) return {}
  const latest = patients.flatMap((patient) => {
    const [reading] = glucoseOf(patient)
    return reading ? [{ patient, ...reading }] : []
  })
  const newest = (mark: Mark, skip = 0): UrgentPatient | undefined => {
    const found = latest.filter((one) => one.mark === mark).sort((a, b) => b.time.localeCompare(a.time))[skip]
    return found && { name: found.patient.name, sugar: found.value, time: found.time }
  }
  const [joined] = latest
    .filter(({ patient }) => newcomers.includes(patient))
    .sort((a, b) => b.time.localeCompare(a.time))
  return {
    系统消息: { remark: submitted },
    低血糖: newest('Low'),
    高血糖: newest('High'),
    未达标: newest('High', 1),
    新加入: joined && { name: joined.patient.name, sugar: joined.value, time: joined.time },
  }
}
