import type { TestPlanDay } from '@/api/sugarPlan'
import { getTimeStamp } from '@/common/dateFormat'

/** The names of the periods in which a weekly plan, which begins with Monday, asks for a test on this date. */
export function plannedPeriods(plan: readonly TestPlanDay[], date: string): readonly string[] {
  const day = plan[(new Date(getTimeStamp(date)).getDay() + 6) % 7]
  return day ? day.TimeLimits.filter(({ Value }) => Value).map(({ TimeLimitName }) => TimeLimitName) : []
}
