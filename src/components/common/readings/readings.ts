import { getCurrentDay, getCurrentServerDay, getDayBeforeCurrent, getTimeStamp } from '@/common/dateFormat'
import type { Mark, Measured, TimeSeries } from '@/components/common/chart/chart'

/** A reading as curves show it, whether it comes from a patient's meter or a hospital ward. */
export interface CurveReading {
  /** When it was measured, in milliseconds since 1970. */
  at: number
  value: Measured
  mark?: Mark
  /** Name of the measuring period. */
  period: string
  /** Somebody else than the patient was measured. */
  isOfOther?: boolean
}

/** The gap for curves of a single period. They have one reading a day, so the line goes on if one day is missing. */
const gapHoursOfPeriod = 60

export function curvesOf<Row>(name: string, rows: readonly Row[], read: (row: Row) => CurveReading): TimeSeries[] {
  const readings = rows.map(read)
  const isOfOnePeriod = !!readings[0]?.period && readings.every(({ period }) => period === readings[0]?.period)
  const curve: TimeSeries = {
    name,
    readings: readings.map(({ at, value, mark, period: note }) => ({ at, value, mark, note })),
    ...(isOfOnePeriod && { gapHours: gapHoursOfPeriod }),
  }
  return withOthers(curve, (index) => !!readings[index]?.isOfOther, { name: '非本人', color: '#6b7f94' })
}

/**
 * Splits off the readings of other people whom the patient's meter has measured. They are drawn as separate crosses, without
 * a line or a judgement. Both series keep all places, so that a tapped place tells the record.
 */
export function withOthers(
  curve: TimeSeries,
  isOfOther: (index: number) => boolean,
  look: Pick<TimeSeries, 'name' | 'color'>,
): TimeSeries[] {
  const { readings, onSecondScale } = curve
  if (!readings.some((_, index) => isOfOther(index))) return [curve]
  const own = readings.map((reading, index) => (isOfOther(index) ? { ...reading, value: null } : reading))
  const others = readings.map(({ at, value, note }, index) => ({ at, value: isOfOther(index) ? value : null, note }))
  return [
    { ...curve, readings: own },
    { ...look, sign: 'cross', shape: 'points', onSecondScale, readings: others },
  ]
}

export const allPeriods = '全部'

/** Which readings the user wants to see: a period, and the days from `startDay` to `endDay` inclusive ("yyyy-MM-dd"). */
export interface CurveChoice {
  period: string
  startDay: string
  endDay: string
}

export function isChosen({ at, period }: CurveReading, choice: CurveChoice): boolean {
  const isInDays = at >= getTimeStamp(`${choice.startDay} 00:00:00`) && at <= getTimeStamp(`${choice.endDay} 23:59:59`)
  return isInDays && (choice.period === allPeriods || period === choice.period)
}

const week = 7
const dayMs = 86_400_000

/** How many of the latest days a curve shows at first: a week, or more if there are too few readings in it. */
export function openingDays(times: readonly number[]): number {
  const latest = times.filter(Number.isFinite).sort((a, b) => b - a)
  const [last = 0, seventh = latest.at(-1) ?? 0] = [latest[0], latest[week - 1]]
  return Math.max(week, Math.ceil((last - seventh) / dayMs))
}

/** The ranges to choose from, with their number of days; 0 means the whole history. */
const rangeDays = { 七天: 7, 一个月: 30, 三个月: 90, 全部: 0 } as const
export type DayRange = keyof typeof rangeDays
export const dayRanges = Object.keys(rangeDays) as DayRange[]

/**
 * The first and last day as "yyyy-MM-dd"; both empty for the whole history. Abroad, a meter's readings may already have the
 * next day by the servers' clock, so the range goes up to that.
 */
export function daysOf(range: DayRange): { start: string; end: string } {
  const days = rangeDays[range]
  if (!days) return { start: '', end: '' }
  const [today, serverDay] = [getCurrentDay('yyyy-MM-dd'), getCurrentServerDay('yyyy-MM-dd')]
  return { start: getDayBeforeCurrent(days), end: serverDay > today ? serverDay : today }
}
