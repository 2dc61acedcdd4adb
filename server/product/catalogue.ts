import type { ProductKind } from '@/api/orderLine'
import { perOwner, perWorld } from '../world/collections'
import { isNew, type User, worldOf } from '../world/users'
import type { World } from '../world/world'
import { refuse } from '../core/refuse'
import { gradeOf } from './grades'
import {
  buildShop,
  type Combination,
  type FlashSale,
  type GroupActivity,
  type Product,
  type Variant,
  yuan,
} from './products'

/**
 * What somebody wants to buy, by ids and counts alone. The shop's own rules decide what it costs and whether they may
 * have it.
 */
export interface Purchase {
  kind: ProductKind
  /** The product; in a flash sale the promotion, in a group buy the activity. */
  id: number
  /** The variant; 0 for a product without variants. */
  skuId: number
  count: number
  /** At the internal price. */
  isInternal?: boolean
}

/** A purchase as the shop sees it. */
export interface Offer {
  product: Product
  variant?: Variant
  /** Yuan for one piece, for this user at this count. */
  unitPrice: number
  /** 禾点 for one piece of a points product, else 0. */
  unitPoints: number
  /** 禾点 that the user earns with the whole purchase. */
  earnedPoints: number
  /** The member level that makes it cheaper for this user; empty if none does. */
  gradeName: string
  stock: number
}

export const shopOf = perWorld(buildShop)

export const findProduct = (world: World, productId: number | string): Product | undefined =>
  shopOf(world).products.find(({ id }) => id === Number(productId))

export const findVariant = (product: Product, skuId: number | string): Variant | undefined =>
  product.variants.find(({ id }) => id === Number(skuId))

export const findFlashSale = (world: World, promotionId: number | string): FlashSale | undefined =>
  shopOf(world).flashSales.find(({ id }) => id === Number(promotionId))

export const findGroupActivity = (world: World, activityId: number | string): GroupActivity | undefined =>
  shopOf(world).groupActivities.find(({ id }) => id === Number(activityId))

export const findCombination = (world: World, combinationId: number | string): Combination | undefined =>
  shopOf(world).combinations.find(({ id }) => id === Number(combinationId))

/**
 * What a purchase costs this user now. Guests pay what everybody pays. Refuses what is not sold, or not in this way.
 */
export function offerOf(world: World, user: User | undefined, purchase: Purchase): Offer {
  const { kind, id, skuId, count, isInternal } = purchase
  const sale = kind === 'rush' ? findFlashSale(world, id) : undefined
  const activity = kind === 'group' ? findGroupActivity(world, id) : undefined
  const product = findProduct(
    world,
    kind === 'rush' ? (sale?.productId ?? 0) : kind === 'group' ? (activity?.productId ?? 0) : id,
  )
  if (!product?.isOnSale) refuse(30002, '商品已下架')
  const variant = findVariant(product, skuId)
  if (product.variants.length && !variant) refuse(30003, '请选择商品规格')

  const piece = variant ?? product
  const now = world.now()
  const common = { product, ...(variant && { variant }), unitPoints: 0, earnedPoints: 0, gradeName: '' }

  if (kind === 'rush') {
    if (!sale || now < sale.start) refuse(70001, '秒杀还没有开始')
    if (now >= sale.end) refuse(70001, '秒杀已经结束')
    const { price, pairPrice, stock } = sale.prices.get(skuId) ?? refuse(30003, '该规格不参加秒杀')
    return { ...common, unitPrice: pairPrice && count >= 2 ? pairPrice : price, stock }
  }
  if (kind === 'group') {
    if (!activity || now >= activity.end) refuse(70001, '拼单活动已经结束')
    const { price, stock } = activity.prices.get(skuId) ?? refuse(30003, '该规格不参加拼单')
    return { ...common, unitPrice: price, stock }
  }
  if (kind === 'score') {
    if (!product.points) refuse(30002, '该商品不能用禾点兑换')
    return { ...common, unitPrice: product.price, unitPoints: product.points, stock: piece.stock }
  }
  if (isInternal) return { ...common, unitPrice: piece.internalPrice, stock: piece.stock }

  const { isMember, name, tenths, pointsMultiple } = gradeOf(user)
  const manyPrice = product.manyFrom && count >= product.manyFrom ? piece.manyPrice : piece.price
  return {
    ...common,
    unitPrice: isMember ? yuan((piece.price * tenths) / 10) : manyPrice,
    gradeName: isMember ? name : '',
    earnedPoints: Math.floor((piece.givenPoints * Math.round(pointsMultiple * 100)) / 100) * count,
    stock: piece.stock,
  }
}

/** How many pieces each buyer has had, by kind of sale and variant. They count against the buyer's limit. */
const boughtBy = perOwner((_user: User): Map<string, number> => new Map())
type Sold = Pick<Purchase, 'kind' | 'id' | 'skuId'>
const saleKey = ({ kind, id, skuId }: Sold) => `${kind}/${id}/${skuId}`

export const boughtIn = (user: User, sold: Sold): number => boughtBy(user).get(saleKey(sold)) ?? 0

/** Refuses buyers without a counselor if the product needs one. */
export function checkBuyer(user: User, { entry }: Product): void {
  if (entry.needsCounselor && !(user.role === '3' && user.counselorId))
    refuse(30007, '该商品需在医生指导下使用，请先绑定医生')
}

/**
 * Takes an order's pieces out of stock, all or none, and refuses what is sold out or more than one buyer may have. Each
 * purchase is judged with the others, so that two lines of one product cannot pass one by one.
 */
export function takeStock(user: User, purchases: readonly Purchase[]): Offer[] {
  const world = worldOf(user)
  const offers = purchases.map((purchase) => offerOf(world, user, purchase))
  const wanted = new Map<string, number>()
  for (const [index, purchase] of purchases.entries()) {
    const { product, stock } = offers[index] as Offer
    const { count, kind, id } = purchase
    checkBuyer(user, product)
    if (kind === 'rush' && findFlashSale(world, id)?.onlyFor === 'newcomers' && !isNew(user))
      refuse(70002, '不能购买该商品')
    const total = (wanted.get(saleKey(purchase)) ?? 0) + count
    wanted.set(saleKey(purchase), total)
    if (!Number.isInteger(count) || count < Math.max(1, product.least)) refuse(30004, `该商品${product.least}件起购`)
    if (total > stock) refuse(30005, '库存不足')
    const most = mostOf(world, purchase)
    if (most && total + (kind === 'rush' ? boughtIn(user, purchase) : 0) > most) refuse(30006, '超出单笔限定数量范围')
  }
  for (const purchase of purchases) move(user, purchase, purchase.count)
  return offers
}

/** Puts the pieces of an order that was closed or sent back into stock again. */
export function giveBack(user: User, purchases: readonly Purchase[]): void {
  for (const purchase of purchases) move(user, purchase, -purchase.count)
}

/**
 * The most pieces that one buyer may have; 0 for no limit. In a flash sale it holds for all orders of the buyer
 * together, else for each order.
 */
export function mostOf(world: World, { kind, id, skuId }: Purchase): number {
  if (kind === 'rush') return findFlashSale(world, id)?.prices.get(skuId)?.most ?? 0
  if (kind === 'group') return findGroupActivity(world, id)?.prices.get(skuId)?.most ?? 0
  return findProduct(world, id)?.most ?? 0
}

function move(user: User, purchase: Purchase, count: number) {
  const world = worldOf(user)
  const { kind, id, skuId } = purchase
  const sale = kind === 'rush' ? findFlashSale(world, id) : kind === 'group' ? findGroupActivity(world, id) : undefined
  const product = findProduct(world, sale?.productId ?? id)
  const piece = sale ? sale.prices.get(skuId) : product && (findVariant(product, skuId) ?? product)
  if (!product || !piece) return
  piece.stock -= count
  for (const thing of sale ? [sale, product] : [product]) thing.sold += count
  const bought = boughtBy(user)
  bought.set(saleKey(purchase), (bought.get(saleKey(purchase)) ?? 0) + count)
}
