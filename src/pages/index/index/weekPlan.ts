import type { WeekPlanTotals } from '@/api/home'

/** Per cent of the week's planned tests that were done; undefined while nobody knows. */
export function getPlanPrecent({ planTime, finishPlanTime }: WeekPlanTotals): number | undefined {
  if (planTime === undefined || finishPlanTime === undefined) return undefined
  return planTime ? Math.round((finishPlanTime / planTime) * 10_000) / 100 : 0
}
