import type { GlucosePeriod, GlucoseRecord } from '@/api/glucose'
import { glucosePeriods, levelOf, type OutOfRange, outOfRange, periodChoices } from '@/api/glucoseRules'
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
  period: CurvePeriod
  movableDays: number
  target?: GlucoseTarget
}

/** Readings outside the meter's range have no value that could be drawn; `beyondText` tells of them. */
export function curveChart(readings: readonly GlucoseRecord[], { period, movableDays, target }: CurveOptions): TimeChart {
  return {
    kind: 'time',
    movableDays,
    scale: { unit: 'mmol/L', min: 0, max: 16, step: 4, bands: target && targetBands(target, period) },
    series: [{
      name: '血糖曲线',
      readings: readings.map(({ xtsjm, xtsz, xtgd, xgsjd }) => ({
        at: getTimeStamp(xtsjm), value: Number(xtsz) || null, mark: levelOf(xtgd), note: xgsjd,
      })),
    }],
  }
}

/** The patient's own targets. Those before and after a meal differ, so that one band for all periods would tell wrong. */
function targetBands({ cqdxt, cqgxt, chdxt, chgxt }: GlucoseTarget, period: CurvePeriod): Band[] {
  const isAfterMeal = glucosePeriods.some(({ name, isAfterMeal }) => name === period && isAfterMeal)
  const band = (name: string, low: string | number, high: string | number): Band[] => (
    Number(low) > 0 && Number(high) > Number(low) ? [{ from: Number(low), to: Number(high), label: `${name} ${low}~${high}` }] : []
  )
  if (isAfterMeal) return band('餐后2小时目标', chdxt, chgxt)
  const beforeMeal = band('空腹/餐前目标', cqdxt, cqgxt)
  if (period !== allPeriods || !Number(chgxt)) return beforeMeal
  return [...beforeMeal, { from: Number(chgxt), to: Number(chgxt), label: `餐后2小时上限 ${chgxt}`, color: 'high' }]
}

/** Says how many of these readings the curve leaves out because the meter showed LO or HI. */
export function beyondText(readings: readonly GlucoseRecord[]): string {
  const kinds = readings.map(outOfRange)
  const counts = (['LOW', 'HIGH'] as const satisfies OutOfRange[])
    .map((kind) => [kind, kinds.filter((one) => one === kind).length] as const)
    .filter(([, count]) => count)
  return counts.length ? `另有超出仪器测量范围的血糖未画出：${counts.map(([kind, count]) => `${kind} ${count}次`).join('，')}` : ''
}
