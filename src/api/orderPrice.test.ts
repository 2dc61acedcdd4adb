/*
 * Checks an order's price arithmetic by exact totals. Each table row gives only the parts it is
 * about, `terms` fills the rest with zero, and `calculatePrice` must return the total beside them.
 */
import { expect, it } from 'vitest'
import { calculateDiscountedPrice, calculatePrice, calculateProductPrice, type PriceTerms } from './orderPrice'

const terms = (given: Partial<PriceTerms>): PriceTerms => ({
  goods: 0,
  freight: 0,
  coupon: 0,
  fullReduction: 0,
  quantityDiscount: 0,
  singlePieceDiscount: 0,
  addOns: [],
  points: 0,
  ...given,
})
/**
 * 99.5 × 2 + 30 = 229, the `goods` of several cases below.
 */
const lines = [
  { CurrentCash: 99.5, BuyNum: 2 },
  { CurrentCash: '30.00', BuyNum: 1 },
]
const addOns = [{ MinSalePrice: '9.9', Num: 1 }]

it('takes the price of a combination offer in place of its lines', () => {
  expect([calculateProductPrice(lines), calculateProductPrice(lines, '199.00')]).toEqual([229, 199])
})

// With a coupon above the goods, 50 − 60 is raised to 0 before the add-on's 9.9 is added, so the
// coupon's surplus is lost; points come off last, and the result again stops at 0.
it.each([
  ['nothing but the goods', { goods: 229 }, 229],
  ['freight, coupon and full reduction', { goods: 229, freight: 10, coupon: 20, fullReduction: '15.00' }, 204],
  ['an add-on', { goods: 229, freight: 10, coupon: 20, fullReduction: '15.00', addOns }, 213.9],
  ['points', { goods: 229, freight: 10, coupon: 20, fullReduction: '15.00', addOns, points: '5.00' }, 208.9],
  ['both discounts by pieces', { goods: 100, quantityDiscount: 14.95, singlePieceDiscount: 10 }, 75.05],
  ['a coupon above the goods', { goods: 50, coupon: 60 }, 0],
  ['a coupon above the goods, which pays for no add-on', { goods: 50, coupon: 60, addOns }, 9.9],
  ['points, which do', { goods: 50, coupon: 60, addOns, points: 5 }, 4.9],
  ['points above the rest', { goods: 50, coupon: 60, addOns, points: 20 }, 0],
  ['a sum that is not rounded', { goods: calculateProductPrice([{ CurrentCash: 0.1, BuyNum: 3 }]) }, 0.1 * 3],
] as const)('counts %s', (_, given, total) => {
  // `toBe` allows no tolerance, so rounding 0.1 * 3 to 0.3 would fail.
  expect(calculatePrice(terms(given))).toBe(total)
})

// 229 + 10 − 15 = 224; coupon, add-on and points drop out.
it('measures coupons by what is due without them', () => {
  const given = terms({ goods: 229, freight: 10, coupon: 20, fullReduction: 15, addOns, points: 5 })
  expect(calculateDiscountedPrice(given)).toBe(224)
})
