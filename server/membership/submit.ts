/*
 * Turns a membership offer into a shop order with a single line and gives back the order's id. The
 * offer is looked up and the buyer checked first, so a refusal leaves no order behind.
 */
import { orderStatus, orderType } from '@/api/shopOrder'
import { pictureAddress } from '../core/pictures'
import { refusalCode, refuse } from '../core/refuse'
import { addOrder, recordPayment } from '../shopOrder/data'
import { newOrder, orderNumber, payWays } from '../shopOrder/order'
import { type User, worldOf } from '../world/users'
import { findOffer, mayBuy } from './data'

/** Makes an order at the price that the membership's page shows. Nothing is sent for it. */
export function orderMembership(buyer: User, productId: number | string): string {
  const offer = findOffer(productId)
  // Nothing below runs after a refusal, so the offer is known to exist from here on.
  if (!offer || !mayBuy(buyer)) refuse(refusalCode.refused, '暂无开通权限')
  const world = worldOf(buyer)
  const createdAt = world.now()
  // A negative bargain means there is none, while 0 is a real price: usual 100 with bargain -1
  // costs 100, with bargain 0 it costs nothing.
  const price = offer.bargain < 0 ? offer.usual : offer.bargain
  const title = `沃岚PLUS会员 ${offer.name}`
  const order = newOrder({
    id: orderNumber(createdAt, world.nextId()),
    type: orderType.membership,
    buyer,
    createdAt,
    goods: price,
    total: price,
    lines: [
      {
        id: world.nextId(),
        productId: offer.productId,
        title,
        image: pictureAddress(title, 300, 300),
        property: '',
        price,
        count: 1,
        status: orderStatus.unpaid,
        isCommented: true, // nobody is asked to review it
        isReturned: false,
        isAddOn: false,
      },
    ],
  })
  addOrder(order)
  // A free order has nothing left to pay, so it is recorded as paid at once with an amount of 0.
  if (!price) recordPayment(order, payWays.points, 0)
  return order.id
}
