import type { WeekPlanTotals } from './home'

/** Per cent of the week's planned tests that were done; undefined if that is not known or no test is planned. */
export function getPlanPrecent({ planTime, finishPlanTime }: WeekPlanTotals): number | undefined {
  return planTime && finishPlanTime !== undefined ? Math.round((finishPlanTime / planTime) * 10_000) / 100 : undefined
}
