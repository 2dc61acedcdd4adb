/*
 * Checks the level rules on five levels whose steps differ in points but each take 25 per cent of
 * the ladder.
 */
import { expect, it } from 'vitest'
import { headOf, progressOf, riseFrom } from './levels'

const grades = [0, 1000, 5000, 10000, 20000].map((MinPoints, index) => ({
  ID: index + 1,
  GradeName: `L${index}`,
  MinPoints,
  Discount: 0,
  IntegralMultiple: 1,
}))

it.each([
  [-5, 0, 0],
  [0, 0, 0],
  [999, 24, 0],
  [1000, 25, 1],
  [3000, 37, 1],
  [4999, 49, 1],
  [5000, 50, 2],
  [19999, 99, 3],
  [20000, 100, 4],
  [90000, 100, 4],
])('a growth of %i fills %i per cent and has head %i', (growth, percent, head) => {
  // For 3000, halfway from 1000 to 5000: 100 * 1.5 / 4 = 37.5, cut down to 37.
  expect(progressOf(growth, grades)).toBe(percent)
  expect(headOf(growth, grades, 5)).toBe(head)
})

it('fills the ladder of three levels, too, and none without levels', () => {
  expect(progressOf(1000, grades.slice(0, 3))).toBe(50)
  expect(progressOf(5000, grades.slice(0, 3))).toBe(100)
  expect(progressOf(5000, [])).toBe(0)
  // Without the level at 0, a growth of 50 lies below the first threshold.
  expect(progressOf(50, grades.slice(1))).toBe(0)
})

it.each([
  [0, undefined],
  [1, { missing: 3200, name: 'L2' }],
  [2, { missing: 8200, name: 'L3' }],
  [4, undefined],
])('the card of level %i says to a member of the second one what is missing: %o', (index, rise) => {
  // Card 1 leads to 5000, so 5000 - 1800 = 3200 are missing.
  expect(riseFrom(index, grades, 2, 1800)).toEqual(rise)
})

it('never misses less than nothing', () => {
  expect(riseFrom(1, grades, 2, 6000)?.missing).toBe(0)
})
