import { refusalCode, refuse } from '../core/refuse'
import { type Offer, offerOf, type Purchase } from '../product/catalogue'
import { fullReductionOf, limitDiscountOf, type PricedLine, singleDiscountOf } from '../product/discounts'
import { type Combination, yuan } from '../product/products'
import { type CouponPiece, fits } from '../shopCoupon/data'
import type { Charges } from '../shopOrder/order'
import { pointsOf } from '../shopPoints/data'
import { type User, worldOf } from '../world/users'
import { freightOf } from './freight'

/** What 禾点 are worth, and when an order takes them. */
export const pointsRules = { forOneYuan: 100, fromPoints: 1000, fromYuan: 10, step: 100 }

/** The new meter. For now it is sold without coupons, discounts and 禾点. */
const newDevice = 103

/** What somebody wants to order: ids, counts and choices. The shop works out the prices itself. */
interface Basket {
  buyer: User
  purchases: readonly Purchase[]
  combination?: Combination
  coupon?: CouponPiece
  /** 禾点 that shall pay a part. */
  points?: number
  /** Products that are cheaper together with this order. */
  addOns?: readonly { price: number; count: number }[]
  /** Where the order is sent. Without a province, no freight is counted. */
  province?: string
  isPickedUp?: boolean
}

export type PricedLines = readonly (PricedLine & { offer: Offer; purchase: Purchase })[]

export const priceLines = (buyer: User, purchases: readonly Purchase[]): PricedLines =>
  purchases.map((purchase) => {
    const offer = offerOf(worldOf(buyer), buyer, purchase)
    return { purchase, offer, product: offer.product, unitPrice: offer.unitPrice, count: purchase.count }
  })

const sumOf = (lines: readonly PricedLine[]): number =>
  yuan(lines.reduce((sum, { unitPrice, count }) => sum + unitPrice * count, 0))

const takesDiscounts = (lines: PricedLines): boolean =>
  lines.every(({ purchase, product }) => purchase.kind === 'normal' && !purchase.isInternal && product.id !== newDevice)

export function chargesOf(lines: PricedLines, basket: Basket): Charges {
  const { buyer, combination, coupon, province = '', isPickedUp, addOns = [] } = basket
  const goods = combination ? combination.price : sumOf(lines)
  const sent = lines.filter(({ product }) => !isPickedUp || !product.isPickUp)
  const freight = province && lines[0]?.purchase.kind !== 'rush' ? freightOf(sumOf(sent), province) : 0

  const isDiscounted = takesDiscounts(lines)
  const byPieces = isDiscounted && !combination ? [limitDiscountOf(lines), singleDiscountOf(lines)] : []
  const pieceDiscount = byPieces.reduce((sum, discount) => sum + (discount?.DiscountPrice ?? 0), 0)
  if (coupon && !(isDiscounted && fitsLines(coupon, lines, freight)))
    refuse(refusalCode.refused, '该优惠券不能用于此订单')
  const discount = yuan(pieceDiscount + (coupon?.coupon.price ?? 0))
  const fullReduction = isDiscounted ? reductionOf(goods - discount) : 0

  const rest = Math.max(0, yuan(goods + freight - discount - fullReduction))
  const due = yuan(rest + addOns.reduce((sum, { price, count }) => sum + price * count, 0))
  const points = Math.min(wantedPoints(basket), Math.ceil(due * pointsRules.forOneYuan))
  const scoreCost = lines.reduce((sum, { offer, count }) => sum + offer.unitPoints * count, 0)
  if (points + scoreCost > pointsOf(buyer)) refuse(refusalCode.refused, '禾点不足')
  const pointsYuan = Math.min(due, yuan(points / pointsRules.forOneYuan))
  return { goods, freight, fullReduction, discount, points, pointsYuan, scoreCost, total: yuan(due - pointsYuan) }
}

function wantedPoints({ points = 0, purchases }: Basket): number {
  if (!points) return 0
  if (!(points > 0) || purchases.some(({ isInternal }) => isInternal)) refuse(refusalCode.refused, '该订单不能使用禾点')
  return Math.floor(points)
}

function reductionOf(total: number): number {
  const { AmountSatisfied, Balance, DiscountValue } = fullReductionOf(total)
  return AmountSatisfied && !Balance ? DiscountValue : 0
}

/** Whether the order is large enough for the coupon. The freight counts, too. */
export const fitsLines = ({ coupon }: CouponPiece, lines: readonly PricedLine[], freight: number): boolean =>
  fits(
    coupon,
    lines.map((line, index) => ({ productId: line.product.id, yuan: sumOf([line]) + (index ? 0 : freight) })),
  )

/** How many 禾点 may pay a part of an order: whole hundreds, up to half of what is due. */
export function usablePoints(buyer: User, due: number): number {
  const { forOneYuan, fromPoints, fromYuan, step } = pointsRules
  if (due <= fromYuan || pointsOf(buyer) < fromPoints) return 0
  return Math.floor(Math.min(pointsOf(buyer), (due / 2) * forOneYuan) / step) * step
}
