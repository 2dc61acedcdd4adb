import type { GlucosePeriod, GlucoseRecord } from '@/api/glucose'
import { glucosePeriods, levelOf, periodChoices } from '@/api/glucoseRules'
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

export function chosenReadings(readings: readonly GlucoseRecord[], { period, startDay, endDay }: CurveChoice): GlucoseRecord[] {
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
  targets: readonly CurveTarget[]
  movableDays: number
}

/** The readings keep their places, so that a place in the chart tells the record. LO and HI have no value to be drawn. */
export function curveChart(readings: readonly GlucoseRecord[], { targets, movableDays }: CurveOptions): TimeChart {
  return {
    kind: 'time',
    movableDays: readings.length ? movableDays : undefined,
    scale: { unit: 'mmol/L', min: 0, max: 16, step: 4, bands: targets },
    series: [{
      name: '血糖曲线',
      readings: readings.map(({ xtsjm, xtsz, xtgd, xgsjd }) => ({
        at: getTimeStamp(xtsjm), value: Number(xtsz) || null, mark: levelOf(xtgd), note: xgsjd,
      })),
    }],
  }
}

export interface CurveTarget extends Band {
  /** As the key beside the curve says it; in the curve itself the points would cover it. */
  text: string
}

/** The patient's own targets. Those before and after a meal differ, so one band cannot stand for all periods. */
export function curveTargets({ cqdxt, cqgxt, chdxt, chgxt }: GlucoseTarget, period: CurvePeriod): CurveTarget[] {
  const isAfterMeal = glucosePeriods.some((known) => known.name === period && known.isAfterMeal)
  const band = (name: string, low: string | number, high: string | number): CurveTarget[] => (
    Number(high) > Number(low) ? [{ from: Number(low), to: Number(high), text: `${name} ${low}~${high}` }] : []
  )
  if (isAfterMeal) return band('餐后2小时目标', chdxt, chgxt)
  const limit = Number(chgxt)
  return [
    ...band('空腹/餐前目标', cqdxt, cqgxt),
    ...(period === allPeriods && limit ? [{ from: limit, to: limit, text: `餐后2小时上限 ${chgxt}`, color: 'high' as const }] : []),
  ]
}
