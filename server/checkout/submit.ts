/*
 * Turns purchases and the buyer's choices into a stored order. The steps that can refuse come
 * first: prices, the way of delivery, the coupon, the charges and the exchange for test strips.
 * Then the stock is taken, the order is built, and coupon and 禾点 are used up. This sequence has to
 * stay, or a refused order could leave the buyer with a spent coupon or fewer 禾点.
 */
import type { NewCartOrder, NewProductOrder } from '@/api/checkout'
import type { ShopAddress } from '@/api/shopAddress'
import { refusalCode, refuse } from '../core/refuse'
import { type Purchase, takeStock } from '../product/catalogue'
import { type Combination, variantName } from '../product/products'
import { addressesOf } from '../shopAddress/data'
import { type CouponPiece, findPiece, isUsable } from '../shopCoupon/data'
import { addOrder, recordPayment } from '../shopOrder/data'
import { newOrder, type Order, orderLine, orderNumber, payWays } from '../shopOrder/order'
import { movePoints } from '../shopPoints/data'
import { type User, worldOf } from '../world/users'
import { chargesOf, type PricedLines, priceLines } from './charges'
import { addOnsOf, payExchange, takeExchange } from './offers'
import { pickUpPointsOf } from './pickUp'

/** What the buyer has chosen for an order of any kind. */
type Choices = Pick<NewCartOrder, 'addressId' | 'couponRecordId' | 'payScore' | 'deliverType' | 'postScript'>
  & Partial<Pick<NewProductOrder, 'deliveryTime' | 'proCollIds' | 'isExchange' | 'deliveryScopeId'>>

/**
 * Makes an order at the shop's own prices, and takes goods, coupon and 禾点 for it. Nothing is taken for an order that is
 * refused.
 */
export function submit(
  buyer: User,
  purchases: readonly Purchase[],
  choices: Choices,
  { combination, groupWish }: { combination?: Combination; groupWish?: Order['groupWish'] } = {},
): string {
  const world = worldOf(buyer)
  const priced = priceLines(buyer, purchases)
  // Needed before the charges, because the province of the address decides the freight.
  const way = wayOf(buyer, priced, choices)
  const coupon = couponOf(buyer, choices)
  // An empty choice splits into one empty text, which matches no id. `addOnsOf` offers nothing
  // unless the order has test strips, so ids ticked with other goods have no effect.
  const ticked = String(choices.proCollIds ?? '').split(',')
  const addOns = addOnsOf(world, priced).filter(({ id }) => ticked.includes(String(id)))
  // This also checks that the coupon fits and that the buyer has enough 禾点. If everything is
  // picked up there is no address, so the province is empty and no freight is counted.
  const charges = chargesOf(priced, {
    buyer,
    purchases,
    addOns,
    points: Number(choices.payScore),
    province: way.address?.Province ?? '',
    isPickedUp: !!way.pickUp,
    ...(coupon && { coupon }),
    ...(combination && { combination }),
  })
  // This checks and finds the product but takes nothing yet; `payExchange` does that below. The 禾点
  // for the rest of the order are passed in because both come from one balance: with 1000 used on
  // the order, the buyer needs 3500.
  const strips = Number(choices.isExchange) ? takeExchange(buyer, charges.points + charges.scoreCost) : undefined
  takeStock(buyer, purchases)

  // Add-ons and exchanged strips are marked and carry no purchase, unlike the ordered products.
  // The strips cost 0 yuan because they are paid in 禾点.
  const lines = [
    ...priced.map(({ product, offer: { variant }, unitPrice, count, purchase }) =>
      orderLine(world.nextId(), product, unitPrice, count, {
        purchase,
        property: variant ? variantName(variant) : '',
      }),
    ),
    ...addOns.map(({ product, price, count }) => orderLine(world.nextId(), product, price, count, { isAddOn: true })),
    ...(strips ? [orderLine(world.nextId(), strips, 0, 1, { isAddOn: true })] : []),
  ]
  const createdAt = world.now()
  const order = newOrder({
    ...charges,
    ...way,
    id: orderNumber(createdAt, world.nextId()),
    buyer,
    lines,
    createdAt,
    note: choices.postScript,
    deliveryDate: choices.deliveryTime ?? '',
    earnedPoints: priced.reduce((sum, { offer }) => sum + offer.earnedPoints, 0),
    hasExchange: !!strips,
    ...(coupon && { coupon }),
    ...(groupWish && { groupWish }),
  })
  // Ties the coupon to this order, which needs the id and so has to wait until the order exists.
  if (coupon) coupon.orderId = order.id
  movePoints(buyer, '购物抵扣', -charges.points)
  movePoints(buyer, '禾点兑换商品', -charges.scoreCost)
  if (strips) payExchange(buyer)
  addOrder(order)
  // If 禾点 cover the whole amount, nothing is left to pay, so the order is recorded as paid at once
  // with 0 yuan.
  if (!order.total) recordPayment(order, payWays.points, 0)
  return order.id
}

/** Where the goods go: to an address, to a hospital where the buyer fetches them, or some here and some there. */
function wayOf(buyer: User, lines: PricedLines, choices: Choices): Pick<Order, 'address' | 'pickUp'> {
  const isPickedUp = Number(choices.deliverType) === 1
  const productIds = lines.map(({ product }) => product.id)
  // The hospital is looked for among those open to this buyer for these products, so another id in
  // the request finds nothing and a pick-up is refused.
  const point = pickUpPointsOf(buyer, productIds).find(({ ID }) => ID === Number(choices.deliveryScopeId))
  if (isPickedUp && !point) refuse(refusalCode.refused, '该商品不能自提')

  const pickUp = isPickedUp && point ? { pickUp: { name: point.HospName, address: point.HospAddress } } : {}
  // An address is not needed if each product can be picked up. If one of two products cannot, the
  // order gets both the hospital and an address, and a missing address is refused.
  if (isPickedUp && lines.every(({ product }) => product.isPickUp)) return pickUp
  return { ...pickUp, address: addressOf(buyer, choices) }
}

/**
 * The spread copies the address, so replacing a field in the address book later does not change
 * the order.
 */
const addressOf = (buyer: User, { addressId }: Choices): ShopAddress => ({
  ...(addressesOf(buyer).find(({ ID }) => ID === Number(addressId)) ?? refuse(refusalCode.refused, '请选择收货地址')),
})

function couponOf(buyer: User, { couponRecordId }: Choices): CouponPiece | undefined {
  if (!Number(couponRecordId)) return undefined
  const piece = findPiece(buyer, couponRecordId)
  // A coupon that was asked for but belongs to somebody else or is no longer usable refuses the
  // whole order; it is not silently dropped.
  return piece?.owner === buyer && isUsable(piece) ? piece : refuse(refusalCode.refused, '该优惠券已不能使用')
}
