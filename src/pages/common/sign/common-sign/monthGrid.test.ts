import { expect, it } from 'vitest'
import { monthFrom, monthGrid } from './monthGrid'

it.each([
  ['a month that begins on a Monday', { year: 2021, month: 2 }, [1, 14]],
  ['one that begins on a Sunday', { year: 2021, month: 8 }, [26, 5]],
  ['December', { year: 2021, month: 12 }, [29, 9]],
])('shows six weeks of %s', (_, month, [first, last]) => {
  const days = monthGrid(month)
  expect([days.length, days[0]?.day, days.at(-1)?.day]).toEqual([42, first, last])
  expect(days.filter((day) => day.month === month.month)[0]?.day).toBe(1)
})

it.each([
  [{ year: 2022, month: 1 }, -1, { year: 2021, month: 12 }],
  [{ year: 2021, month: 12 }, 1, { year: 2022, month: 1 }],
])('goes from %o by %i', (month, later, expected) => {
  expect(monthFrom(month, later)).toEqual(expected)
})
