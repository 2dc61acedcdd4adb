/*
 * Supplies sample query parameters for the refund screens, taken from the user's own orders and
 * requests. The screens for asking start from the first line of the first order with status
 * received, while the two screens for an existing request take the first entry of `afterSalesOf`.
 * Without a user, such an order or a request, the answer is undefined.
 */
import { orderStatus } from '@/api/shopOrder'
import type { SampleQueries } from '../control/screenAnswers'
import { ordersOf } from '../shopOrder/data'
import { paidText } from '../shopOrder/records'
import type { User } from '../world/users'
import { afterSalesOf } from './data'

/** Something that the buyer has got and may give back. */
function received(user: User | undefined) {
  const order = user && ordersOf(user).find(({ status }) => status === orderStatus.received)
  const line = order?.lines[0]
  return order && line && { orderId: order.id, orderlistId: line.id, line }
}

const queries: SampleQueries = {
  '/pages/shop/refund/refund-type': (user) => {
    const given = received(user)
    if (!given) return undefined
    // `line` is split off so that the spread carries only the two ids, which the screen gets both
    // at the top and inside `refundInfo`.
    const { line, ...ids } = given
    const { title: Title, image: ProSmatwoImg, price, count: Num } = line
    return { ...ids, refundInfo: { ...ids, Title, ProSmatwoImg, CurrentCoin: paidText(price), Num } }
  },
  '/pages/shop/refund/refund': (user) => {
    const given = received(user)
    return given && { type: 1, orderId: given.orderId, orderlistId: given.orderlistId }
  },
  '/pages/shop/order/refundDetail': (user) => {
    const [request] = user ? afterSalesOf(user) : []
    return request && { orderid: request.order.id, pId: request.line.productId }
  },
  '/pages/shop/refund/refund-express': (user) => {
    const [request] = user ? afterSalesOf(user) : []
    return request && { orderID: request.order.id, proId: request.line.productId }
  },
}
export default queries
