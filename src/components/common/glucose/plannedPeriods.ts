import type { TestPlanDay, WeeklyTestPlan } from '@/api/sugarPlan'
import { getTimeStamp } from '@/common/dateFormat'

/** The periods in which a weekly plan asks for a test on this date. The plan begins with Monday. */
export function plannedPeriods(plan: readonly TestPlanDay[], date: string): readonly string[] {
  const day = plan[(new Date(getTimeStamp(date)).getDay() + 6) % 7]
  return day ? day.TimeLimits.filter(({ Value }) => Value).map(({ TimeLimitName }) => TimeLimitName) : []
}

/**
 * The plan as a table. Each test stands below the title of its name, since days may list their tests in another order.
 */
export function planTable([titles, days]: WeeklyTestPlan) {
  const times = titles.map(({ TimeLimitName }) => TimeLimitName)
  const isPlanned = (day: TestPlanDay, time: string) =>
    day.TimeLimits.some(({ TimeLimitName, Value }) => TimeLimitName === time && !!Value)
  return {
    times,
    days: days.map((day) => ({ name: day.WeekName, planned: times.map((time) => isPlanned(day, time)) })),
  }
}
