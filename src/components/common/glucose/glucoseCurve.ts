import type { GlucosePeriod, GlucoseRecord } from '@/api/glucose'
import { glucosePeriods, levelOf, outOfRange, periodChoices } from '@/api/glucoseRules'
import type { GlucoseTarget } from '@/api/sugarPlan'
import { getTimeStamp } from '@/common/dateFormat'
import type { Band, TimeChart } from '@/components/common/chart/chart'

export const allPeriods = '全部'
export type CurvePeriod = GlucosePeriod | typeof allPeriods
export const curvePeriods: readonly CurvePeriod[] = [allPeriods, ...periodChoices]

/** The readings that a user wants to see: those of a period on some days ("yyyy-MM-dd"), of which the last one counts too. */
export interface CurveChoice {
  period: CurvePeriod
  startDay: string
  endDay: string
}

export function chosenReadings(
  readings: readonly GlucoseRecord[],
  { period, startDay, endDay }: CurveChoice,
): GlucoseRecord[] {
  const start = getTimeStamp(`${startDay} 00:00:00`)
  const end = getTimeStamp(`${endDay} 23:59:59`)
  return readings.filter(({ xtsjm, xgsjd }) => {
    const time = getTimeStamp(xtsjm)
    return time >= start && time <= end && (period === allPeriods || xgsjd === period)
  })
}

/** So many readings can still be told apart on a small phone. */
const legible = 40
const dayMs = 86_400_000

/** How many of the latest days a curve shows before it is moved: at least a week. */
export function openingDays(readings: readonly GlucoseRecord[]): number {
  const [first, last] = [readings.at(-legible) ?? readings[0], readings.at(-1)]
  return first && last ? Math.max(7, Math.ceil((getTimeStamp(last.xtsjm) - getTimeStamp(first.xtsjm)) / dayMs)) : 7
}

interface CurveOptions {
  targets: readonly Band[]
  movableDays: number
}

/**
 * The readings keep their places, so that a place in the chart tells the record. A meter's LO and HI are no values: they
 * stand outside the scale, where nobody overlooks the most dangerous ones.
 */
export function curveChart(readings: readonly GlucoseRecord[], { targets, movableDays }: CurveOptions): TimeChart {
  return {
    kind: 'time',
    movableDays: readings.length ? movableDays : undefined,
    scale: { unit: 'mmol/L', decimals: 1, min: 0, max: 16, step: 4, bands: targets },
    series: [
      {
        name: '血糖曲线',
        readings: readings.map((reading) => ({
          at: getTimeStamp(reading.xtsjm),
          value: Number(reading.xtsz) || outOfRange(reading) || null,
          mark: levelOf(reading.xtgd),
          note: reading.xgsjd,
        })),
      },
    ],
  }
}

/** The patient's own targets. Those before and after a meal differ, so one band cannot stand for all periods. */
export function curveTargets({ cqdxt, cqgxt, chdxt, chgxt }: GlucoseTarget, period: CurvePeriod): Band[] {
  const isAfterMeal = glucosePeriods.some((known) => known.name === period && known.isAfterMeal)
  const band = (label: string, low: string | number, high: string | number): Band[] =>
    Number(high) > Number(low) ? [{ from: Number(low), to: Number(high), label }] : []
  if (isAfterMeal) return band('餐后2小时目标', chdxt, chgxt)
  const limit = Number(chgxt)
  return [
    ...band('空腹/餐前目标', cqdxt, cqgxt),
    ...(period === allPeriods && limit
      ? [{ from: limit, to: limit, label: '餐后2小时上限', color: 'high' as const }]
      : []),
  ]
}
