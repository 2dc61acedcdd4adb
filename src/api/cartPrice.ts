import type { PieceDiscount } from './checkout'
import { formatPrice } from './priceUtil'
import type { CartItem, FullReduction } from './shopCart'

/** What the ticked lines of a cart cost, in yuan. The order is priced again when it is prepared. */
interface CartPrice {
  /** Enough pieces take part in the quantity discount. */
  isMeetFullDiscountCondition: boolean
  /** Yuan that the quantity discount takes off. */
  quantityDiscount: number
  totalPrice: number
  totalCount: number
}

export const isInQuantityDiscount = ({ IsLimitDiscount }: Pick<CartItem, 'IsLimitDiscount'>): boolean =>
  IsLimitDiscount === 1

const sumOf = (lines: readonly CartItem[]): number =>
  lines.reduce((sum, { CurrentCash, BuyNum }) => sum + Number(CurrentCash) * BuyNum, 0)
const countOf = (lines: readonly CartItem[]): number => lines.reduce((sum, { BuyNum }) => sum + BuyNum, 0)

/** Calculates the price without the full reduction. The shop needs this total to say what the reduction is. */
export function cartPrice(
  ticked: readonly CartItem[],
  rule: PieceDiscount | null | undefined,
  singlePieceDiscount: number,
): CartPrice {
  const taking = ticked.filter(isInQuantityDiscount)
  const others = ticked.filter((line) => !isInQuantityDiscount(line))
  // A rule without its numbers would make everything free.
  const isMeetFullDiscountCondition = !!rule?.FullNum && !!rule.Discount && countOf(taking) >= rule.FullNum
  const sum = sumOf(taking)
  const quantityDiscount = isMeetFullDiscountCondition ? Number(formatPrice(sum * (1 - 0.1 * rule.Discount))) : 0
  return {
    isMeetFullDiscountCondition,
    quantityDiscount,
    // To the cent: the shop would take 398.99999999999994 for too little where ¥399 are needed.
    totalPrice: Number(formatPrice(sum - quantityDiscount + sumOf(others) - Math.max(0, singlePieceDiscount))),
    totalCount: countOf(ticked),
  }
}

/** The total after the full reduction, of which the cart takes only whole yuan. */
export const withFullReduction = (total: number, { Balance, DiscountValue }: FullReduction): number =>
  Math.max(0, total - (Balance === 0 ? Math.trunc(DiscountValue) : 0))

/** Whether there is a full reduction at all. */
export const hasFullReduction = ({ AmountSatisfied, DiscountValue, Balance }: FullReduction): boolean =>
  [AmountSatisfied, DiscountValue, Balance].some((value) => value !== 0)
