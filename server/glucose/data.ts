/*
 * Builds, marks and keeps the glucose readings of the patients. The first list comes from
 * buildReadings, and readingsOf hands out that same array each time, so callers that change it
 * change the store and must keep it newest first. For patients in reportingPatients, a call of
 * readingsOf may also add a fresh meter reading. New records take their shape from createReading,
 * which leaves the marking to judge; callers then spread their own fields over the result.
 */
import type { GlucosePeriod, GlucoseRecord } from '@/api/glucose'
import { glucosePeriods, isAfterMeal, manualEntry, noRemark, type OutOfRange } from '@/api/glucoseRules'
import type { GlucoseTarget } from '@/api/sugarPlan'
import { meterNumber } from '@/common/ids'
import { pictureAddress } from '../core/pictures'
import { meterOf } from '../glucoseMeter/data'
import { generalTarget, targetOf } from '../sugarPlan/data'
import { perOwner, perWorld } from '../world/collections'
import type { Random } from '../world/random'
import { daysBefore, hourOf, timeText } from '../world/times'
import { isNew, type Patient, worldOf } from '../world/users'

/** In mmol/L. */
const critical = { low: 3, high: 16.7 }

/** What a meter shows: mmol/L, or LO or HI. */
export type MeterValue = number | OutOfRange

/** Marks a reading by the target of the day on which it was measured. A later target does not change the mark. */
export function judge(
  value: MeterValue,
  period: string,
  target: GlucoseTarget = generalTarget,
): Pick<GlucoseRecord, 'xtgd' | 'isCrisis'> {
  // LO and HI lie outside what the meter can measure, so they are critical whatever the target
  // says.
  if (typeof value === 'string') return { xtgd: value, isCrisis: true }
  const { cqdxt, cqgxt, chdxt, chgxt } = target
  // The bounds go through Number so that they compare as numbers with the value. By the general
  // target, 8.5 is high before breakfast but normal after it.
  const [low, high] = (isAfterMeal(period) ? [chdxt, chgxt] : [cqdxt, cqgxt]).map(Number) as [number, number]
  // Values equal to a bound still pass: 16.7 is no crisis, 16.8 is one.
  return {
    xtgd: value < low ? 'LOW' : value > high ? 'HIGH' : 'NORMAL',
    isCrisis: value < critical.low || value > critical.high,
  }
}

export function createReading(given: {
  id: number
  patient: Patient
  value: MeterValue
  period: GlucosePeriod
  time: string
  target?: GlucoseTarget
}): GlucoseRecord {
  const { id, patient, value, period, time, target } = given
  const isNumber = typeof value === 'number'
  // LO and HI are stored as the number 0, with the word in xtbz. The averages rely on that 0 to
  // skip them, so a real value must not be 0.
  return {
    xtbh: id,
    yhbh: patient.userNumber,
    xtsz: isNumber ? value : 0,
    xtdw: 'mmol/l',
    xtsjm: time,
    xgsjd: period,
    ...judge(value, period, target),
    xtbz: isNumber ? noRemark : value,
    bzImg: null,
    dataSource: 1,
    belong: '本人',
    sbbh: meterNumber(''),
    tbsj: time,
    sugarImg: '',
  }
}

/** A patient may delete what was entered by hand, not what a meter has sent. */
export const manually = (sugarImg: string) => ({ dataSource: manualEntry, sugarImg, action: { delete: true } })

/** The hour at which people measure in each period, and on which share of the days. */
const habits: Readonly<Record<GlucosePeriod, { hour: number; often: number }>> = {
  凌晨: { hour: 3, often: 0.03 },
  早餐前: { hour: 7, often: 0.9 },
  早餐后: { hour: 9.25, often: 0.6 },
  午餐前: { hour: 11.5, often: 0.2 },
  午餐后: { hour: 14, often: 0.5 },
  晚餐前: { hour: 17.5, often: 0.25 },
  晚餐后: { hour: 20, often: 0.5 },
  睡前: { hour: 22, often: 0.3 },
}
const remarks = ['散步半小时', '忘记吃药', '昨晚没睡好', '聚餐，吃得有点多，喝了一小杯白酒', '吃了米粉']

/**
 * The wrapper passes on the patient alone: perOwner also hands its callback the world, which would
 * otherwise land in the days parameter.
 */
const kept = perOwner((patient: Patient) => buildReadings(patient))

/** Patients whose meters send readings while the servers run, with the time of the latest one in milliseconds. */
export const reportingPatients = perWorld(() => new Map<Patient, number>())
const reportEveryMs = 60_000

/** Newest first. */
export const readingsOf = Object.assign(
  (patient: Patient): GlucoseRecord[] => {
    const readings = kept(patient)
    const reports = reportingPatients(worldOf(patient))
    const now = worldOf(patient).now()
    // A patient who is not in the map gets Infinity, so the difference is never large enough and
    // nothing is added. However many minutes have passed, one call adds one reading at most.
    if (now.getTime() - (reports.get(patient) ?? Infinity) >= reportEveryMs) {
      reports.set(patient, now.getTime())
      // The new reading carries the present time, so its place is at the front.
      readings.unshift(reportOf(patient, now))
    }
    return readings
  },
  { isBuilt: kept.isBuilt },
)

function reportOf(patient: Patient, now: Date): GlucoseRecord {
  const world = worldOf(patient)
  const id = world.nextId()
  const distance = (period: GlucosePeriod) => Math.abs(habits[period].hour - hourOf(now))
  // Picks the period whose usual hour is nearest: at 10:00 早餐后 (9.25) is 0.75 hours away and wins
  // over 午餐前 (11.5) at 1.5. On a tie the earlier period in the list stays.
  const period = glucosePeriods
    .map(({ name }) => name)
    .reduce((nearest, other) => (distance(other) < distance(nearest) ? other : nearest))
  const value = world.random('reports', id).decimal(4.2, 11.5, 1)
  return {
    ...createReading({ id, patient, value, period, time: timeText(now), target: targetOf(patient) }),
    sbbh: meterOf(patient)?.number ?? meterNumber(''),
  }
}

/** For how long the sample readings of a patient go back. */
export const daysKept = 90

/** The latest days, newest reading first: better now than three months ago, with a few lows and a meter's LO and HI. */
export function buildReadings(patient: Patient, days = daysKept): GlucoseRecord[] {
  if (isNew(patient)) return []
  const world = worldOf(patient)
  // This generator serves the whole patient, so the fasting level and the rise after meals are the
  // same on all days; the one inside the loop varies the single day.
  const person = world.random('readings', patient.id)
  const fasting = patient.diabetesType === '预防' ? person.decimal(4.8, 5.6, 1) : person.decimal(5.2, 6.8, 1)
  const mealRise = person.decimal(1.8, 3.6, 1)
  // The keys join days ago and period, as in "12 晚餐前", and must match the text looked up in the
  // loop.
  const outOfRange = new Map<string, OutOfRange>([
    [`${person.whole(3, 30)} 晚餐前`, 'LOW'],
    [`${person.whole(3, 60)} 午餐后`, 'HIGH'],
  ])
  const meter = meterOf(patient)
  const readings: GlucoseRecord[] = []

  for (let daysAgo = patient.daysWithoutReading ?? 0; daysAgo < days; daysAgo++) {
    const random = world.random(`readings/${daysAgo}`, patient.id)
    // Grows from 1 today to 2 at 90 days and stays there for longer lists. As the deviation leans
    // upwards (-0.8 to 1.6), older readings are both wider spread and higher.
    const spread = 1 + Math.min(daysAgo, 90) / 90
    for (const [index, { name: period }] of glucosePeriods.entries()) {
      const { hour, often } = habits[period]
      const special = outOfRange.get(`${daysAgo} ${period}`)
      const time = daysBefore(world.now(), daysAgo, 0, hour * 60 + random.whole(-35, 35))
      // Skips the hours of today that are still to come. A LO or HI gets its reading even on a day
      // when the patient would not have measured.
      if (time >= world.now() || !(random.chance(often) || special)) continue

      const isLow = !isAfterMeal(period) && random.chance(0.04)
      // With fasting 5.6, a rise of 2.4, 45 days ago (spread 1.5) and a draw of 1, a reading after
      // a meal is 5.6 + 2.4 + 1.5 = 9.5.
      const usual = fasting + (isAfterMeal(period) ? mealRise : 0) + spread * random.decimal(-0.8, 1.6, 2)
      const mmolL = isLow ? random.decimal(2.7, 3.8, 1) : Number(usual.toFixed(1))
      const value = special ?? mmolL
      // The id gives each day ten places and each patient 10,000: patient 12, 3 days ago, index 2
      // is 120032. More than 1,000 days would run into the next patient's ids.
      readings.push({
        ...createReading({
          id: patient.id * 10_000 + daysAgo * 10 + index,
          patient,
          value,
          period,
          time: timeText(time),
        }),
        ...(meter && random.chance(0.9) ? { sbbh: meter.number } : manually(pictureAddress(String(value), 600, 450))),
        ...notes(random, value),
      })
    }
  }
  // Days were added newest first, but the periods within a day from morning to night, so sorting
  // is still needed.
  return readings.sort(newestFirst)
}

/**
 * The times are texts of fixed width, so text order is time order; at equal times the higher id
 * comes first.
 */
export const newestFirst = (one: GlucoseRecord, other: GlucoseRecord): number =>
  other.xtsjm.localeCompare(one.xtsjm) || other.xtbh - one.xtbh

function notes(random: Random, value: MeterValue): Partial<GlucoseRecord> {
  // Spreading false adds no field. The remark is limited to numbers because xtbz holds the word of
  // a LO or HI.
  return {
    ...(random.chance(0.12)
      && typeof value === 'number' && { xtbz: value < 3.9 ? '有点头晕，吃了两颗糖' : random.pick(remarks) }),
    ...(random.chance(0.2) && { bzImg: random.pick(['1', '0,1', '3', '2', '2,3', '4']) }),
    ...(random.chance(0.02) && { belong: '非本人' }),
  }
}
