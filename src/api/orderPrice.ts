import type { OrderLine } from './orderLine'
import type { Yuan } from './priceUtil'

/**
 * The parts of the price of an order that is being prepared, in yuan. The buyer sees the price from these parts; the shop
 * calculates its own. Nothing is rounded here: `formatPrice` does that where the price is shown.
 */
export interface PriceTerms {
  /** See `calculateProductPrice`. */
  goods: number
  freight: Yuan
  coupon: Yuan
  fullReduction: Yuan
  /** `quantityDiscount` makes all pieces of a product cheaper, `singlePieceDiscount` only every second or third piece. */
  quantityDiscount: Yuan
  singlePieceDiscount: Yuan
  /** Extra products that the buyer has ticked on the order's page. */
  addOns: readonly { MinSalePrice: Yuan; Num: number }[]
  /** What the buyer's 禾点 points pay; 0 if the buyer does not use them. */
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

/** What the buyer pays. Coupon and discounts never pay for add-ons; 禾点 do. */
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

/** The price without coupon, add-ons and 禾点. The shop decides by this amount which coupons the order can use. */
export const calculateDiscountedPrice = (terms: PriceTerms): number =>
  calculatePrice({ ...terms, coupon: 0, addOns: [], points: 0 })
