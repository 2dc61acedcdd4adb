import { expect, it } from 'vitest'
import { formatNumber } from './numberFormat'

it.each([
  [7, 1, '7.0'],
  ['7.10', 1, '7.1'],
  [8.45, 1, '8.5'], // 84.49999999999999 tenths for the machine
  [8.449, 1, '8.4'],
  [0, 1, '0.0'],
  [119.5, 0, '120'],
  ['', 1, '--'],
  [null, 1, '--'],
  ['LOW', 1, '--'],
  [Infinity, 0, '--'],
])('%o with %i decimals reads %s', (value, decimals, text) => {
  expect(formatNumber(value, decimals)).toBe(text)
})
