/*
 * Checks the withdrawal rules as plain functions, with no app or server: the monthly deadline, the
 * worth of a workload, the limits of an amount and the text that explains the tax. Each table
 * holds the values on both sides of a boundary.
 */
import { expect, it } from 'vitest'
import { expectedAmount, passedLimit, taxExplanation } from './amounts'
import { isTooLate } from './monthEnd'

// Where the last week, counted from Monday, has a Friday, that Friday closes at noon, and 12:00:00
// itself is still in time. Otherwise the last Friday counts to its end: April 2025 ends on a
// Wednesday, so the 25th is open all day and the 26th is late.
it.each([
  // months whose last week has a Friday
  ['2024-11-28 23:59:59', false],
  ['2024-11-29 12:00:00', false],
  ['2024-11-29 12:00:01', true],
  ['2024-11-30 00:00:00', true],
  ['2025-08-28 18:00:00', false],
  ['2025-08-29 12:00:00', false],
  ['2025-08-30 00:00:00', true],
  ['2025-08-31 08:00:00', true],
  ['2025-01-31 12:00:00', false],
  ['2025-01-31 12:00:01', true],
  // months whose last week has none
  ['2025-04-25 23:59:59', false],
  ['2025-04-26 00:00:00', true],
  ['2025-04-30 09:00:00', true],
  ['2025-06-27 15:00:00', false],
  ['2025-06-28 00:00:00', true],
  ['2025-06-30 00:00:00', true],
  ['2025-06-01 00:00:00', false],
])('at %s a withdrawal is too late for its month: %s', (time, isLate) => {
  // With a T and no zone, the text is read as local time.
  expect(isTooLate(new Date(time.replace(' ', 'T')))).toBe(isLate)
})

// An empty entry is worth nothing, and half a cent rounds up: 3 x 0.335 = 1.005 gives 1.01.
it.each([
  ['', 1.1, '0.00'],
  ['100', 1.1, '110.00'],
  ['3', 0.335, '1.01'],
  ['1234', 0.5, '617.00'],
])('%s units at %s yuan are worth %s', (workload, yuanPerUnit, amount) => {
  expect(expectedAmount(workload, yuanPerUnit)).toBe(amount)
})

// Both limits are inclusive, and a maximum of 0 means that there is none. The row with 99.00 and
// 1000 needs a comparison as numbers, since as text 99.00 would be the greater.
it.each([
  ['110.00', '10', '110', undefined],
  ['110.01', '10', '110', 'most'],
  ['9.99', '10', '0', 'least'],
  ['10.00', '10', '0', undefined],
  ['99.00', '9', '1000', undefined],
  ['0.00', '0', '0', undefined],
])('%s yuan between %s and %s passes the limit %s', (amount, MinWithdrawal, MaxWithdrawal, limit) => {
  expect(passedLimit(amount, { MinWithdrawal, MaxWithdrawal })).toBe(limit)
})

// The formula is shown only where it yields the tax: (960 - 800) x 20% = 32. For 1663.2 it would
// give 172.64, not 22, so the text refers to the rules instead. A total of exactly 4000 still gets
// the formula.
it.each([
  [0, 700, ''],
  [32, 960, '（本月累计提取960元 - 800免税额）x 20%个税点 = 32 元'],
  [43.72, 1018.6, '（本月累计提取1018.6元 - 800免税额）x 20%个税点 = 43.72 元'],
  [22, 1663.2, '本月累计提取1663.2元，税费计算方法请参右上说明'],
  [22, undefined, ''],
  [640, 4000, '（本月累计提取4000元 - 800免税额）x 20%个税点 = 640 元'],
  [800, 5000, '本月累计提取已超4000元，税费计算方法请参右上说明'],
])('explains a tax of %s on %s yuan', (currTaxDeduction, applyTotal, text) => {
  expect(taxExplanation({ currTaxDeduction, applyTotal })).toBe(text)
})
