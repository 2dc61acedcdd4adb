import { glucosePeriods } from '@/api/glucoseRules'
import type { WeeklyTestPlan } from '@/api/sugarPlan'

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** A counselor's usual plan: fasting every day, after the meals and at bedtime on some. */
const daysOf: Readonly<Record<string, string>> = {
  早餐前: weekdays.join(),
  早餐后: '周一,周三,周五',
  午餐后: '周二,周六',
  晚餐后: '周一,周四,周日',
  睡前: '周三,周六',
}

export function buildTestPlan(): WeeklyTestPlan {
  return [
    glucosePeriods.map(({ name }) => ({ TimeLimitName: name })),
    weekdays.map((day) => ({
      WeekName: day,
      TimeLimits: glucosePeriods.map(({ name }) => ({ TimeLimitName: name, Value: !!daysOf[name]?.includes(day) })),
    })),
  ]
}
