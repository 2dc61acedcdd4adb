import { getCurrentDay, getCurrentServerDay, getDayBeforeCurrent, getTimeStamp } from '@/common/dateFormat'
import type { Mark, Measured, TimeSeries } from '@/components/common/chart/chart'

/** A reading as every curve shows it, whatever record it comes from. */
export interface CurveReading {
  /** When it was measured, in milliseconds since 1970. */
  at: number
  value: Measured
  mark?: Mark
  /** Name of the measuring period. */
  period: string
  /** Somebody else was measured. */
  isOfOther?: boolean
}

/** Of one period there is a reading a day: one day may be missed before the line is cut. */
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
 * What a patient's meter has measured of somebody else stands apart, with a sign of its own, and is neither judged nor joined.
 * In both series the readings keep their places, so that a place in the chart tells the record.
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

/** The readings that a user wants to see: those of a period on some days ("yyyy-MM-dd"), of which the last one counts too. */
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

/** How many of the latest days a curve shows before it is moved: a week, or more where that would hold hardly a reading. */
export function openingDays(times: readonly number[]): number {
  const latest = times.filter(Number.isFinite).sort((a, b) => b - a)
  const [last = 0, seventh = latest.at(-1) ?? 0] = [latest[0], latest[week - 1]]
  return Math.max(week, Math.ceil((last - seventh) / dayMs))
}

/** The ranges for which servers are asked, by the days that they hold; 0: the whole history. */
const rangeDays = { 七天: 7, 一个月: 30, 三个月: 90, 全部: 0 } as const
export type DayRange = keyof typeof rangeDays
export const dayRanges = Object.keys(rangeDays) as DayRange[]

/** Both ends as "yyyy-MM-dd", and empty for the whole history. What a meter has sent has the servers' day, which abroad may be the next. */
export function daysOf(range: DayRange): { start: string; end: string } {
  const days = rangeDays[range]
  if (!days) return { start: '', end: '' }
  const [today, serverDay] = [getCurrentDay('yyyy-MM-dd'), getCurrentServerDay('yyyy-MM-dd')]
  return { start: getDayBeforeCurrent(days), end: serverDay > today ? serverDay : today }
}
