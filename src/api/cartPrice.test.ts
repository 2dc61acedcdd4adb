/*
 * Checks what ticked cart lines cost, first with the quantity discount and then with the full
 * reduction, comparing mostly formatted prices.
 */
import { expect, it } from 'vitest'
import { cartPrice, withFullReduction } from './cartPrice'
import { formatPrice } from './priceUtil'
import type { CartItem } from './shopCart'

/**
 * The cast allows lines with just the three fields that the calculation reads; a price may be a
 * number or a text.
 */
const line = (CurrentCash: number | string, BuyNum: number, IsLimitDiscount = 0): CartItem =>
  ({ CurrentCash, BuyNum, IsLimitDiscount }) as CartItem
const rule = (FullNum: number, Discount = 8.5) => ({ FullNum, Discount, DiscountPrice: 0 })

// A Discount of 8.5 leaves 85 % to pay: 99.7 yuan lose 14.95 and come to 84.75. With too few
// pieces, three are in the cart but only two take part.
it.each([
  ['enough pieces together', [line(39.9, 2, 1), line('19.9', 1, 1)], rule(3), true, '14.95', '84.75', 3],
  ['enough pieces of one line', [line(99.9, 1, 1)], rule(1), true, '14.98', '84.92', 1],
  ['too few pieces', [line(19.9, 2, 1), line(10, 1)], rule(3), false, '0.00', '49.80', 3],
  ['a line of which the shop says something else', [line(10, 1, 7)], rule(1), false, '0.00', '10.00', 1],
  ['no discount at all', [line(10, 2, 1)], undefined, false, '0.00', '20.00', 2],
  ['a rule without numbers', [line(10, 2, 1)], rule(0, 0), false, '0.00', '20.00', 2],
])('counts %s', (_, lines, discount, isMet, off, total, count) => {
  const price = cartPrice(lines, discount, 0)
  expect([
    price.isMeetFullDiscountCondition,
    formatPrice(price.quantityDiscount),
    formatPrice(price.totalPrice),
    price.totalCount,
  ]).toEqual([isMet, off, total, count])
})

it('tells the shop whole cents, so that ¥199 are enough for a reduction from ¥199 on', () => {
  // toBe compares exactly, so a sum that is a tiny fraction short of 199 would fail.
  expect(cartPrice([line(19.9, 3), line(19.9, 7)], undefined, 0).totalPrice).toBe(199)
})

// The reduction counts only at a Balance of 0, where 20.5 takes off 20; the result never falls
// below zero.
it.each([
  [128.8, 20.5, 0, '108.80'],
  [15, 20, 0, '0.00'],
  [90, 10, 9, '90.00'],
  [-28, 10, 127, '0.00'],
])('takes whole yuan of a full reduction off %d: %d when %d are missing', (total, DiscountValue, Balance, rest) => {
  const reduction = { AmountSatisfied: 99, AmountSatisfiedNext: 0, DiscountValueNext: 0, BalanceNext: 0 }
  expect(formatPrice(withFullReduction(total, { ...reduction, DiscountValue, Balance }))).toBe(rest)
})
