/*
 * Makes up the glucose readings of patients who have been in hospital. wardReadingsOf decides
 * whether a patient has stays and when they ended, and readingsOfStay fills each day from
 * wardPeriods. Readings that would lie in the future are then removed and the rest sorted.
 */
import type { HospitalGlucoseRecord } from '@/api/hospitalData'
import { perOwner } from '../world/collections'
import type { Random } from '../world/random'
import { daysBefore, timeText } from '../world/times'
import { isNew, type Patient } from '../world/users'

/** Wards measure more often than people do at home and have their own names for the periods. */
export const wardPeriods = [
  { name: '凌晨3点', hour: 3, usual: 7.2, high: 10 },
  { name: '空腹', hour: 6.5, usual: 7.6, high: 7.8 },
  { name: '早餐后2h', hour: 9.5, usual: 11.2, high: 10 },
  { name: '午餐前', hour: 11.2, usual: 7.9, high: 7.8 },
  { name: '午餐后2h', hour: 14, usual: 10.6, high: 10 },
  { name: '晚餐前', hour: 17.2, usual: 7.7, high: 7.8 },
  { name: '晚餐后2h', hour: 20, usual: 10.4, high: 10 },
  { name: '睡前', hour: 22, usual: 8.6, high: 10 },
] as const
/**
 * Both limits are exclusive: 3.9 is still 正常, and so is a value equal to the period's high.
 */
const low = 3.9

interface Stay {
  /** Number of the stay in the hospital. */
  number: number
  /**
   * Negative if the stay ends in the future.
   */
  endedDaysAgo: number
  days: number
  department: string
}

const nurses = ['周敏', '何佳', '吴雨桐', '郑晓']

/** What was measured on hospital wards, newest first; most patients have never lain in one. */
export const wardReadingsOf = perOwner((patient: Patient, world): HospitalGlucoseRecord[] => {
  const random = world.random('ward', patient.id)
  const isSample = patient === world.users.sample('patient')
  // The sample patient has stays in any case; others need to be not new and to meet a 15% chance.
  if (!isSample && !(!isNew(patient) && random.chance(0.15))) return []
  // With -3 the eight-day stay began five days ago and is still going on.
  const endedDaysAgo = isSample ? random.whole(12, 40) : random.whole(-3, 25)
  const stays: Stay[] = [
    { number: 2, endedDaysAgo, days: 8, department: '内分泌科一病区' },
    { number: 1, endedDaysAgo: endedDaysAgo + 310, days: 3, department: '心血管内科' },
  ]
  return stays
    .flatMap((stay) => readingsOfStay(stay, random, world.now()))
    .filter(({ GluTime }) => GluTime <= timeText(world.now())) // some patients are still there
    .sort((one, other) => (one.GluTime < other.GluTime ? 1 : -1))
})

function readingsOfStay(
  { number, endedDaysAgo, days, department }: Stay,
  random: Random,
  now: Date,
): HospitalGlucoseRecord[] {
  const bed = `${random.whole(1, 48)}床`
  return Array.from({ length: days }, (_, day) =>
    wardPeriods
      .filter(({ name }) => random.chance(name === '凌晨3点' ? 0.3 : 0.85))
      .map(({ name, hour, usual, high }): HospitalGlucoseRecord => {
        // Moves values down through the stay: over 8 days the shift goes from +1.4 on day 0
        // through 0 on day 4 to -1.05 on day 7.
        const betterEachDay = 0.35 * (days / 2 - day)
        // About one reading in 25 is a low one, whatever the period's usual value.
        const mmolL = random.chance(0.04)
          ? random.decimal(2.9, 3.8, 1)
          : Number((usual + betterEachDay + random.decimal(-1.6, 1.6, 1)).toFixed(1))
        const isAway = random.chance(0.03)
        // With endedDaysAgo 12 and 8 days, day 0 lies 20 days back and day 7 lies 13 back. An hour
        // of 6.5 becomes 390 minutes, give or take 12.
        return {
          GluTime: timeText(daysBefore(now, endedDaysAgo + days - day, 0, hour * 60 + random.whole(-12, 12))),
          GluValue: isAway ? '外出检查' : mmolL,
          GluType: name,
          GluRange: isAway ? '其它' : mmolL < low ? '低' : mmolL > high ? '高' : '正常',
          DeptName: department,
          BedNo: bed,
          HospitalNum: number,
          Nurse: random.pick(nurses),
        }
      }),
  ).flat()
}
