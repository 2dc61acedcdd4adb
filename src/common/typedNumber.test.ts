/*
 * Checks that typed text becomes an ordinary number, and then, apart from that, which fault such a
 * text has within given limits.
 */
import { expect, it } from 'vitest'
import { typedFault, typedNumber } from './typedNumber'

it.each([
  ['5。5', '5.5'],
  ['７２，５', '72.5'],
  ['72,5', '72.5'],
  ['12｡7 ', '12.7'],
  ['−8', '-8'],
  ['1.2.3', '1.2.3'],
  ['72kg', '72kg'],
])('"%s" is read as "%s"', (typed, text) => expect(typedNumber(typed)).toBe(text))

const whole = { least: 0, most: 120, decimals: 0 }
// The places count as written, not by value: 1.200 has three and fails the default of 2, though it
// equals 1.2.
it.each([
  ['', whole, undefined],
  ['0', whole, undefined],
  ['120', whole, undefined],
  ['12.7', whole, '请输入整数'],
  ['121', whole, '请输入0~120之间的数字'],
  ['-8', whole, '请输入0~120之间的数字'],
  ['-8', {}, undefined],
  ['.5', {}, undefined],
  ['1.200', {}, '最多输入2位小数'],
  ['0', { least: 0.01 }, '不能小于0.01'],
  ...['5.', '.', '1.2.3', '1e3', '0x10', '72kg'].map((text) => [text, {}, '请输入正确的数字'] as const),
] as const)('"%s" within %o: %s', (text, limits, fault) => expect(typedFault(text, limits)).toBe(fault))
