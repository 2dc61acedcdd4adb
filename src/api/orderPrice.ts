import type { OrderLine } from './orderLine'
import type { Yuan } from './priceUtil'

/**
 * What an order that is being prepared costs, in yuan. The shop works out the same for itself; these are the numbers that the
 * buyer sees. They are added in the given order and never rounded: `formatPrice` does that where they are shown.
 */
export interface PriceTerms {
  /** See `calculateProductPrice`. */
  goods: number
  freight: Yuan
  coupon: Yuan
  fullReduction: Yuan
  /** Off all pieces of the products that take part, and off every second or third piece alone. */
  quantityDiscount: Yuan
  singlePieceDiscount: Yuan
  /** The ticked ones. */
  addOns: readonly { MinSalePrice: Yuan; Num: number }[]
  /** What 禾点 pay; 0 while they are switched off. */
  points: Yuan
}

/** The sum of the lines, or the one price of a combination offer. */
export function calculateProductPrice(
  lines: readonly Pick<OrderLine, 'CurrentCash' | 'BuyNum'>[],
  combinationPrice?: Yuan,
): number {
  if (combinationPrice !== undefined) return Number(combinationPrice)
  return lines.reduce((sum, { CurrentCash, BuyNum }) => sum + Number(CurrentCash) * BuyNum, 0)
}

/** What is to be paid. Coupon and discounts cannot bring the goods below 0, and 禾点 pay for add-ons too. */
export function calculatePrice(terms: PriceTerms): number {
  const { goods, freight, coupon, fullReduction, quantityDiscount, singlePieceDiscount, addOns, points } = terms
  const reduced =
    goods
    + Number(freight)
    - Number(coupon)
    - Number(fullReduction)
    - Number(quantityDiscount)
    - Number(singlePieceDiscount)
  const added = addOns.reduce((sum, { MinSalePrice, Num }) => sum + Number(MinSalePrice) * Num, 0)
  return Math.max(0, Math.max(0, reduced) + added - Number(points))
}

/** What coupons are measured by: everything but the coupon, the add-ons and the 禾点. */
export const calculateDiscountedPrice = (terms: PriceTerms): number =>
  calculatePrice({ ...terms, coupon: 0, addOns: [], points: 0 })
