import { testStrips } from '../product/assortment'
import { findProduct } from '../product/catalogue'
import type { PricedLine } from '../product/discounts'
import type { Product } from '../product/products'
import { refusalCode, refuse } from '../core/refuse'
import { movePoints, pointsOf } from '../shopPoints/data'
import { perOwner } from '../world/collections'
import { type User, worldOf } from '../world/users'
import type { World } from '../world/world'

/** A product that is cheaper together with an order. */
interface AddOn {
  id: number
  product: Product
  price: number
  count: number
}

/** What is offered with test strips: lancets and swabs. */
const addOns = [
  { id: 5401, productId: 151, price: 9.9, count: 1 },
  { id: 5402, productId: 154, price: 6.5, count: 2 },
]

export const isWithStrips = (lines: readonly Pick<PricedLine, 'product'>[]): boolean =>
  lines.some(({ product }) => testStrips.includes(product.id))

export const addOnsOf = (world: World, lines: readonly Pick<PricedLine, 'product'>[]): AddOn[] =>
  isWithStrips(lines)
    ? addOns.flatMap(({ productId, ...addOn }) => {
        const product = findProduct(world, productId)
        return product ? [{ ...addOn, product }] : []
      })
    : []

/** 25 test strips for 禾点, once for each user. */
export const exchange = { score: 2500, productId: 704 }

export const exchangedBy = perOwner((_user: User) => ({ isDone: false }))

/** The test strips that the buyer gets for 禾点. `otherPoints` are the 禾点 that the rest of the order costs. */
export function takeExchange(buyer: User, otherPoints: number): Product | undefined {
  if (exchangedBy(buyer).isDone) refuse(70004, '您已参加过禾点换购试条活动')
  if (pointsOf(buyer) < otherPoints + exchange.score) refuse(refusalCode.refused, '禾点不足')
  return findProduct(worldOf(buyer), exchange.productId)
}

export function payExchange(buyer: User): void {
  exchangedBy(buyer).isDone = true
  movePoints(buyer, '禾点换购试条', -exchange.score)
}

/** Gives the 禾点 back when the order is closed. The buyer may then exchange again. */
export function returnExchange(buyer: User): void {
  exchangedBy(buyer).isDone = false
  movePoints(buyer, '订单取消退回禾点', exchange.score)
}
