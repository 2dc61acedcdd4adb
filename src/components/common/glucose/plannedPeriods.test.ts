/*
 * Looks up dates in a plan of seven days that begins with Monday.
 */
import { expect, it } from 'vitest'
import { plannedPeriods } from './plannedPeriods'

const day = (...TimeLimits: [name: string, isPlanned: boolean][]) => ({
  WeekName: '',
  TimeLimits: TimeLimits.map(([TimeLimitName, Value]) => ({ TimeLimitName, Value })),
})
const plan = [
  day(['凌晨', true]),
  day(),
  day(['早餐后', true], ['睡前', false]),
  day(),
  day(),
  day(),
  day(['睡前', true]),
]

it.each([
  ['2024-03-04', ['凌晨']], // a Monday
  ['2024-03-06', ['早餐后']],
  ['2024-03-07', []],
  ['2024/3/10', ['睡前']], // a Sunday
  ['', []],
])('tells for %s what the plan asks of its weekday', (date, names) => {
  // Sunday is day 0, so (0 + 6) % 7 gives 6, the last entry. Wednesday gives 2, where 睡前 is listed
  // but not planned.
  expect(plannedPeriods(plan, date)).toEqual(names)
  expect(plannedPeriods([], date)).toEqual([])
})
