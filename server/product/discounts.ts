import type { PieceDiscount } from '@/api/checkout'
import type { FullReduction } from '@/api/shopCart'
import { fullReductions } from './assortment'
import { type Product, yuan } from './products'

/** A line of the cart or of an order with the price that the shop has found for it. */
export interface PricedLine {
  product: Product
  unitPrice: number
  count: number
}

const isSingle = ({ product: { discount } }: PricedLine) => discount?.PromoteType === 3

/** "Three pieces at 85 %", over all lines that take part; nothing where no line does. */
export function limitDiscountOf(lines: readonly PricedLine[]): PieceDiscount | undefined {
  const taking = lines.filter((line) => line.product.discount && !isSingle(line))
  const discount = taking[0]?.product.discount
  if (!discount) return undefined
  const pieces = taking.reduce((sum, { count }) => sum + count, 0)
  const total = taking.reduce((sum, { unitPrice, count }) => sum + unitPrice * count, 0)
  const { FullNum, Discount } = discount
  // Rounded as the app rounds it, so that both come to the same cent.
  const saved = pieces < FullNum ? 0 : Number((total * (1 - 0.1 * Discount)).toFixed(2))
  return { FullNum, Discount, DiscountPrice: saved }
}

/** "The second piece at half its price", for each line alone; nothing where no line takes part. */
export function singleDiscountOf(lines: readonly PricedLine[]): PieceDiscount | undefined {
  const taking = lines.filter(isSingle)
  const discount = taking[0]?.product.discount
  if (!discount) return undefined
  const saved = taking.reduce((sum, { product, unitPrice, count }) => {
    const { FullNum = 1, Discount = 10 } = product.discount ?? {}
    return sum + Math.floor(count / FullNum) * yuan(unitPrice * (1 - Discount / 10))
  }, 0)
  return { FullNum: discount.FullNum, Discount: discount.Discount, DiscountPrice: yuan(saved) }
}

/** What is taken off an order of this total, and what is missing to the next step. */
export function fullReductionOf(total: number): FullReduction {
  const reached = fullReductions.filter(({ from }) => total >= from).at(-1)
  const next = fullReductions.find(({ from }) => total < from)
  const shown = reached ?? next
  const coming = reached && next
  return {
    AmountSatisfied: shown?.from ?? 0,
    DiscountValue: shown?.off ?? 0,
    Balance: reached || !next ? 0 : yuan(next.from - total),
    AmountSatisfiedNext: coming?.from ?? 0,
    DiscountValueNext: coming?.off ?? 0,
    BalanceNext: coming ? yuan(coming.from - total) : 0,
  }
}
