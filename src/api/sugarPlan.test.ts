/*
 * Hands raw answers to `readTestPlan` directly and checks the days and test flags that come back.
 */
import { expect, it } from 'vitest'
import { readTestPlan } from './sugarPlan'

it('the days of a test plan keep their weekdays', () => {
  const sunday = { WeekName: '星期日', TimeLimits: [{ TimeLimitName: '睡前', Value: true }] }
  const [, days] = readTestPlan([[], [null, { WeekName: '星期二' }, {}, {}, {}, {}, sunday]])
  expect([days[0], days[1], days[6]]).toEqual([
    { WeekName: '', TimeLimits: [] },
    { WeekName: '星期二', TimeLimits: [] },
    sunday,
  ])
  expect(readTestPlan(null)).toEqual([[], []])
})

it('plans no test where a server writes its no as a text', () => {
  const values = [true, 1, '1', 'True', false, 0, '0', 'False', undefined]
  const [, [day]] = readTestPlan([[], [{ TimeLimits: values.map((Value) => ({ Value })) }]])
  // The first four values mean yes, hence `index < 4`. Unconverted, the texts '0' and 'False'
  // would be truthy and count as planned.
  expect(day?.TimeLimits.map(({ Value }) => !!Value)).toEqual(values.map((_, index) => index < 4))
})
