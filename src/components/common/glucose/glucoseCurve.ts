import type { GlucoseRecord } from '@/api/glucose'
import { isAfterMeal, isOfOther, levelOf, outOfRange } from '@/api/glucoseRules'
import type { GlucoseTarget } from '@/api/sugarPlan'
import { getTimeStamp } from '@/common/dateFormat'
import type { Band, Scale } from '@/components/common/chart/chart'
import { allPeriods, type CurveReading } from '@/components/common/readings/readings'

export const glucoseScale: Scale = { unit: 'mmol/L', decimals: 1, min: 0, max: 16, step: 4 }

/**
 * A meter's LO and HI are no numbers. They are drawn outside the scale, so that nobody overlooks these most dangerous
 * readings.
 */
export const curveReading = (reading: GlucoseRecord): CurveReading => ({
  at: getTimeStamp(reading.xtsjm),
  value: Number(reading.xtsz) || outOfRange(reading) || null,
  mark: levelOf(reading.xtgd),
  period: reading.xgsjd,
  isOfOther: isOfOther(reading),
})

/** The patient's own targets as bands. They differ before and after a meal, so no single band can stand for all periods. */
export function curveTargets({ cqdxt, cqgxt, chdxt, chgxt }: GlucoseTarget, period: string): Band[] {
  const band = (label: string, low: string | number, high: string | number): Band[] =>
    Number(high) > Number(low) ? [{ from: Number(low), to: Number(high), label }] : []
  if (isAfterMeal(period)) return band('餐后2小时目标', chdxt, chgxt)
  const limit = Number(chgxt)
  return [
    ...band('空腹/餐前目标', cqdxt, cqgxt),
    ...(period === allPeriods && limit
      ? [{ from: limit, to: limit, label: '餐后2小时上限', color: 'high' as const }]
      : []),
  ]
}
