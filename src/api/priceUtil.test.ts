import { expect, it } from 'vitest'
import { formatPrice } from './priceUtil'

it.each([
  [null, '0.00'],
  [undefined, '0.00'],
  ['', '0.00'],
  ['  ', '0.00'],
  ['0', '0.00'],
  [0, '0.00'],
  [12.5, '12.50'],
  ['12.5元', '12.50'],
  [0.125, '0.13'],
  [-0.125, '-0.13'],
  [1.005, '1.00'], // the double lies just below
  [-3.5, '-3.50'],
  [-0.001, '-0.00'],
  ['元', 'NaN'],
])('%j is written %s', (amount, text) => {
  expect(formatPrice(amount)).toBe(text)
})
