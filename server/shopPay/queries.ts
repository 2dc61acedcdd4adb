/*
 * Chooses an order of the user for each payment page and hands over its id, often with the total.
 * Pages before payment take an unpaid order, the success page one that waits for shipping. Key
 * names differ by page, so they can't be unified here. Without a user or a match the result is
 * undefined.
 */
import { orderStatus } from '@/api/shopOrder'
import type { SampleQueries } from '../control/screenAnswers'
import { ordersOf } from '../shopOrder/data'
import type { User } from '../world/users'

const unpaid = (user: User | undefined) => user && ordersOf(user).find(({ status }) => status === orderStatus.unpaid)
const paid = (user: User | undefined) => user && ordersOf(user).find(({ status }) => status === orderStatus.toShip)

const queries: SampleQueries = {
  '/pages/shop/shop-pay/shop-pay': (user) => {
    const order = unpaid(user)
    return order && { orderNumber: order.id, productType: 'normal' }
  },
  '/pages/shop/shop-pay-device/shop-pay-device': (user) => {
    const order = unpaid(user)
    return order && { orderNumber: order.id, totalCash: order.total }
  },
  '/pages/shop/shop-pay-success/shop-pay-success': (user) => {
    const order = paid(user)
    return order && { orderid: order.id, totalCash: order.total }
  },
  '/pages/shop/shop-pay-success-public/shop-pay-success-public': (user) => {
    // Uses an unpaid order, because choosing a corporate transfer does not pay it yet.
    const order = unpaid(user)
    return order && { orderid: order.id, totalCash: order.total }
  },
  '/pages/shop/shop-public-to-public-info/shop-public-to-public-info': (user) => {
    const order = unpaid(user)
    return order && { orderId: order.id }
  },
  '/pages/shop/order/otherPayDetail': (user) => {
    const order = unpaid(user)
    return order && { orderId: order.id, shareUserId: order.buyer.id }
  },
}
export default queries
