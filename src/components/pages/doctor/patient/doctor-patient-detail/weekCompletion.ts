import type { GlucoseReportRow } from '@/api/glucose'
import { glucosePeriods } from '@/api/glucoseRules'
import type { TestPlanDay } from '@/api/sugarPlan'
import { getPlanPrecent } from '@/api/weekPlan'
import { plannedPeriods } from '@/components/common/glucose/plannedPeriods'

interface WeekCompletion {
  /** How many readings of the week the server has marked as high, normal or low. */
  highTime: number
  normalTime: number
  lowTime: number
  planTime: number
  /** Planned tests of which there is at least one reading on their day. */
  finishPlanTime: number
  /** Per cent, with two decimals at most; undefined if nothing is planned. */
  finishPercent: number | undefined
}

/** How far a patient has kept the plan in the week of these readings. */
export function calculatePlanFinishProgress(
  report: readonly GlucoseReportRow[],
  plan: readonly TestPlanDay[],
): WeekCompletion {
  const cells = report.flatMap((row) => glucosePeriods.flatMap(({ reportKey }) => row[reportKey] ?? []))
  const count = (mark: string) => cells.filter(({ type }) => type === mark).length
  const planTime = plan.flatMap(({ TimeLimits }) => TimeLimits).filter(({ Value }) => Value).length
  const finishPlanTime = report.reduce((sum, row) => {
    const planned = plannedPeriods(plan, row.cdate)
    return sum + glucosePeriods.filter(({ name, reportKey }) => planned.includes(name) && row[reportKey]?.length).length
  }, 0)
  return {
    highTime: count('高'),
    normalTime: count('正常'),
    lowTime: count('低'),
    planTime,
    finishPlanTime,
    finishPercent: getPlanPrecent({ planTime, finishPlanTime }),
  }
}
