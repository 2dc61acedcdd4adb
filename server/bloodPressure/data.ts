import {
  type BloodPressureEntry,
  type BloodPressureRecord,
  type BloodPressureTarget,
  type BloodPressureTestPlan,
  manualPressure,
} from '@/api/bloodPressure'
import { bpMeterOf } from '../bpDevice/data'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { isNew, type Patient, worldOf } from '../world/users'

/** In mmHg, the worst first. A pressure gets the first grade that one of its two values reaches. */
const grades = [
  { high: 180, low: 110, healthStatus: '重度高血压', healthLevel: 'severe' },
  { high: 160, low: 100, healthStatus: '中度高血压', healthLevel: 'moderate' },
  { high: 140, low: 90, healthStatus: '轻度高血压', healthLevel: 'mild' },
  { high: 120, low: 80, healthStatus: '正常高值', healthLevel: 'normal' },
]
const lowest = { high: 90, low: 60 }

export function judge(high: number, low: number): Pick<BloodPressureRecord, 'healthStatus' | 'healthLevel'> {
  const grade = grades.find((limits) => high >= limits.high || low >= limits.low)
  if (grade && grade.healthLevel !== 'normal') return pickGrade(grade)
  if (high < lowest.high || low < lowest.low) return { healthStatus: '低血压', healthLevel: 'low' }
  return pickGrade(grade ?? { healthStatus: '正常', healthLevel: 'normal' })
}

const pickGrade = ({ healthStatus, healthLevel }: Pick<BloodPressureRecord, 'healthStatus' | 'healthLevel'>) => ({
  healthStatus,
  healthLevel,
})

/** Whole numbers, as meters show them. */
export interface MeasuredPressure extends BloodPressureEntry {
  high: number
  low: number
  heartRate: number
}

export const createPressure = (id: number, measured: MeasuredPressure, byHand: boolean): BloodPressureRecord => ({
  id,
  ...measured,
  dataSource: byHand ? manualPressure : 81,
  dataSourceName: byHand ? '手动录入' : '智能血压计',
  ...judge(measured.high, measured.low),
})

/** Newest first. */
export const pressuresOf = perOwner((patient: Patient) => buildPressures(patient))

/** Somebody with high blood pressure measures it most mornings and evenings, others now and then. */
export function buildPressures(patient: Patient, days = 200): BloodPressureRecord[] {
  if (isNew(patient)) return []
  const world = worldOf(patient)
  const person = world.random('pressures', patient.id)
  const isTreated = patient.complications.includes('高血压')
  const usual = isTreated ? person.whole(128, 136) : person.whole(112, 124)
  const pulse = person.whole(64, 78)
  /**
   * Systolic pressures by how many days ago they were measured: two after forgotten pills, one after too many pills.
   */
  const crises = new Map(
    isTreated
      ? [
          [person.whole(2, 6), 182],
          [person.whole(30, 50), 191],
          [person.whole(60, 80), 84],
        ]
      : [],
  )
  const hasMeter = !!bpMeterOf(patient)
  const records: BloodPressureRecord[] = []

  for (let daysAgo = 0; daysAgo < days; daysAgo++) {
    const random = world.random(`pressures/${daysAgo}`, patient.id)
    for (const [index, hour] of [7, 20.5].entries()) {
      const time = daysBefore(world.now(), daysAgo, 0, hour * 60 + random.whole(-40, 40))
      const crisis = index ? undefined : crises.get(daysAgo)
      if (!(random.chance(isTreated ? 0.7 : 0.12) || crisis) || time >= world.now()) continue
      const high = crisis ?? usual + Math.round(daysAgo / 16) + random.whole(-9, 14)
      const low = Math.round(high * 0.6) + random.whole(-4, 5)
      const measured = {
        pressureTime: timeText(time),
        high,
        low,
        heartRate: pulse + random.whole(-7, 12) + (crisis ? 16 : 0),
        remark: crisis && crisis > 180 ? '忘记吃降压药，头晕' : random.chance(0.06) ? '散步后测量' : '',
        selfPressure: !random.chance(0.02),
      }
      records.push(createPressure(patient.id * 1000 + daysAgo * 2 + index, measured, !hasMeter || random.chance(0.2)))
    }
  }
  return records.sort(newestFirst)
}

export const newestFirst = (one: BloodPressureRecord, other: BloodPressureRecord): number =>
  other.pressureTime.localeCompare(one.pressureTime) || other.id - one.id

/** At what pressure the patient should aim. The counselor sets it, so a patient without a counselor has none. */
export const pressureTargetOf = perOwner((patient: Patient): { target: BloodPressureTarget | null } => ({
  target: patient.counselorId === undefined ? null : { highMin: 110, highMax: 130, lowMin: 70, lowMax: 80 },
}))

/** When the patient should measure in a week. Times at which no test is planned have no entry. */
export const pressurePlanOf = perOwner((patient: Patient): { plans: BloodPressureTestPlan[] } => ({
  plans:
    patient.counselorId === undefined
      ? []
      : weekNames.flatMap((WeekName, index) =>
          (index % 2 ? [1] : [1, 3]).map((TimeRangeId) => ({ WeekId: index + 1, WeekName, TimeRangeId, NeedTest: 1 })),
        ),
}))

const weekNames = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日']
