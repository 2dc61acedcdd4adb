import { orderStatus, orderType } from '@/api/shopOrder'
import { returnExchange } from '../checkout/offers'
import { openMembership } from '../membership/data'
import { giveBack } from '../product/catalogue'
import { growthOf } from '../product/grades'
import { isWaiting, joinGroup, sizeOf } from '../product/groups'
import { couponsOf, giveCoupon } from '../shopCoupon/data'
import { movePoints } from '../shopPoints/data'
import { perOwner, perWorld } from '../world/collections'
import { addOrderWork } from '../workload/data'
import { type User, worldOf } from '../world/users'
import type { World } from '../world/world'
import type { Order, OrderedLine, payWays } from './order'
import { samplePurchasesOf } from './samples'

const { unpaid, toShip, shipped, received, closed, groupOpen } = orderStatus

/** Every order by its number, since friends open those that they are asked to pay. */
const allOrders = perWorld(() => new Map<string, Order>())

const keptOrdersOf = perOwner((user: User, world): Order[] => {
  const orders = [...samplePurchasesOf(user).orders]
  for (const order of orders) allOrders(world).set(order.id, order)
  return orders
})

/** A user's orders, the latest first. One that was not paid in time is closed by now. */
export function ordersOf(user: User): readonly Order[] {
  const orders = keptOrdersOf(user)
  orders.forEach(settle)
  return orders
}

export function findOrder(world: World, orderId: string): Order | undefined {
  const orders = allOrders(world)
  if (!orders.has(orderId)) world.users.all.forEach(keptOrdersOf) // the buyer's orders may not exist yet
  const order = orders.get(orderId)
  if (order) settle(order)
  return order
}

export function addOrder(order: Order): void {
  keptOrdersOf(order.buyer).unshift(order)
  allOrders(worldOf(order.buyer)).set(order.id, order)
}

export function deleteOrder(order: Order): void {
  const orders = keptOrdersOf(order.buyer)
  orders.splice(orders.indexOf(order), 1)
  allOrders(worldOf(order.buyer)).delete(order.id)
}

/** Closes an order whose time to pay is over, and sees whether its group is complete. */
function settle(order: Order) {
  const { status, buyer, closeAt, group } = order
  const world = worldOf(buyer)
  if (status === unpaid && world.now() >= closeAt) closeOrder(order, '超时未支付')
  if (status !== groupOpen || !group || isWaiting(world, group)) return
  if (group.members.length === sizeOf(world, group)) order.status = toShip
  else closeOrder(order, '拼单未成功，已退款')
}

/** Closes an order. Its goods go back into stock, and the buyer gets the coupon and the 禾点 back. */
export function closeOrder(order: Order, reason: string): void {
  Object.assign(order, { status: closed, cancelReason: reason })
  giveBack(
    order.buyer,
    order.lines.flatMap(({ purchase }) => purchase ?? []),
  )
  if (order.coupon) order.coupon.orderId = ''
  movePoints(order.buyer, '订单取消退回禾点', order.points + order.scoreCost)
  if (order.hasExchange) returnExchange(order.buyer)
}

/** Notes a payment. A second one for the same order changes only `payments`. */
export function recordPayment(order: Order, way: (typeof payWays)[keyof typeof payWays], yuan: number): void {
  order.payments.push(yuan)
  if (order.isPaid) return
  Object.assign(order, { ...way, isPaid: true, status: toShip })
  setLines(order, toShip)
  if (order.type === orderType.membership) {
    order.status = received
    setLines(order, received)
    openMembership(order)
  }
  if (order.groupWish) {
    order.group = joinGroup(order.buyer, order.groupWish.activityId, order.groupWish.groupId)
    order.status = groupOpen
    settle(order)
  }
  const gift = couponsOf(worldOf(order.buyer)).find(({ name }) => name === '试条返券')
  if (!gift || !order.lines.some(({ productId }) => gift.productIds.includes(productId))) return
  order.givenCoupons = [giveCoupon(order.buyer, gift).coupon]
  if (order.buyer.role === '3') addOrderWork(order.buyer)
}

/** The shop hands the goods to a carrier. */
export function sendOrder(order: Order): void {
  order.parcel = { company: '顺丰速运', number: `SF${order.id.slice(-12)}`, sentAt: worldOf(order.buyer).now() }
  order.status = shipped
  setLines(order, shipped)
}

/** The order is received with its last product. */
export function receiveLine(order: Order, line: OrderedLine): void {
  line.status = received
  if (order.lines.some(({ status }) => status !== received)) return
  order.status = received
  if (order.parcel) order.parcel.receivedAt = worldOf(order.buyer).now()
  movePoints(order.buyer, '购物返禾点', order.earnedPoints)
  growthOf(order.buyer).value += Math.floor(order.total)
}

function setLines({ lines }: Order, status: number) {
  for (const line of lines) line.status = status
}
