/*
 * Answers what buyers ask about orders already made: lists, details, cancelling, deleting,
 * confirming delivery, reviews and the counts on the shop icons. A handler first finds the order,
 * through `ownOrder` where the buyer acts and `shownOrder` where others may look, then checks its
 * status, and only then changes it through the functions of `./data`. Those do not check the
 * status themselves, so the refusals here must come first. Finding an order also settles it, so
 * the status tested is that of this moment.
 */
import { myCountEndpoints, type ShopIconState } from '@/api/myCounts'
import { orderCheckEndpoints } from '@/api/product'
import { commentEndpoints } from '@/api/shopComment'
import { orderStatus } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { counselorWorkEndpoints } from '@/api/workload'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor, patientsFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { addReview } from '../product/reviews'
import { piecesOf, isUsable } from '../shopCoupon/data'
import { movePoints } from '../shopPoints/data'
import type { User } from '../world/users'
import { closeOrder, deleteOrder, findOrder, ordersOf, receiveLine } from './data'
import type { Order } from './order'
import { traceOf } from './parcels'
import { orderDetail, orderItem } from './records'

const { unpaid, toShip, shipped, received, closed, groupOpen } = orderStatus

/** How many orders a page has: requests name no size. */
const pageSize = 10

/**
 * Goes by line, not by order: with one product received and another still on its way, the order is
 * in the tab of shipped orders and in this one.
 */
const waitsForReview = ({ lines }: Order): boolean =>
  lines.some(({ status, isCommented }) => status === received && !isCommented)

/** The tabs above a list of orders, by the filter that they send. */
const filters: Readonly<Record<string, (order: Order) => boolean>> = {
  '': () => true,
  '-1': ({ status }) => status === unpaid,
  '6': ({ status }) => status === groupOpen,
  '1': ({ status }) => status === toShip,
  '2': ({ status }) => status === shipped,
  '4': waitsForReview,
}

/** What buyers do with an order that they have made. */
export default function shopOrder({ shop, store, world, files }: LocalServers) {
  /** Friends see orders that they are asked to pay. Counselors also see the paid orders of their own patients. */
  function shownOrder(orderId: string, user: User): Order {
    const order = findOrder(world, orderId) ?? refuse(refusalCode.refused, '订单不存在')
    // False only when a counselor opens a paid order that no friend paid. Unless it is the
    // counselor's own, `patientFor` then has to find the buyer among the patients; its result is
    // not needed.
    const isBetweenFriends = user.role !== '1' || !order.isPaid || order.isFriendPay
    if (order.buyer !== user && !isBetweenFriends) patientFor(user, { BbsuserId: order.buyer.id })
    return order
  }

  // `String` lets 6 and "6" find the same tab. An unknown filter shows nothing rather than
  // everything.
  shop.on(userInfo.orderList, ({ st, page }, user) =>
    pageOf(ordersOf(user).filter(filters[String(st)] ?? (() => false)), page, pageSize).map(orderItem),
  )

  shop.on(userInfo.orderDetail, ({ orderId }, user) => orderDetail(shownOrder(orderId, user)))
  // Here the request does name a size, and this `pageSize` hides the constant of ten.
  store.onGet(counselorWorkEndpoints.GetMyOrderAllList, ({ ssoUserId, page, pageSize }, user) => {
    const patient = patientsFor(user).find(({ ssoId }) => sameId(ssoId, ssoUserId))
    if (!patient) refuse(refusalCode.refused, '无权查看该患者的资料')
    return pageOf(ordersOf(patient), page, pageSize).map(orderItem)
  })

  shop.on(userInfo.cancelOrder, ({ orderId }, user) => {
    // An order past its time to pay is closed while being looked up, so it is refused below.
    // Otherwise `closeOrder` would run twice and return goods and 禾点 twice.
    const order = ownOrder(user, orderId)
    if (order.status !== unpaid) refuse(refusalCode.refused, '订单状态已变化，不能取消')
    closeOrder(order, '用户取消')
  })
  shop.on(userInfo.orderDelete, ({ orderId }, user) => {
    const order = ownOrder(user, orderId)
    if (order.status !== received && order.status !== closed) refuse(refusalCode.refused, '该订单不能删除')
    deleteOrder(order)
  })
  shop.on(userInfo.orderTakeDelivery, ({ orderListId }, user) => {
    // The app sends the id of a line, not of an order, so the order is found through its lines.
    const order = ordersOf(user).find(({ lines }) => lines.some(({ id }) => id === orderListId))
    const line = order?.lines.find(({ id }) => id === orderListId)
    // Keeps a line from being received twice, which would repeat the 禾点 and growth that
    // `receiveLine` adds with the last line.
    if (!order || line?.status !== shipped) refuse(refusalCode.refused, '该商品还没有发货')
    receiveLine(order, line)
  })
  shop.on(userInfo.orderProductExpressDetails, ({ orderId }, user) => traceOf(shownOrder(orderId, user)))

  shop.onGet(orderCheckEndpoints.CheckOrderProduct, ({ orderId }, user) => {
    // One text gives both answers: an empty note means that nothing has changed.
    const { changeNote } = ownOrder(user, orderId)
    return { Result: !changeNote, Msg: changeNote }
  })

  shop.on(commentEndpoints.AddComment, ({ orderId, pid, content, score, img }, user) => {
    const line = ownOrder(user, orderId).lines.find(({ productId }) => productId === Number(pid))
    if (line?.status !== received || line.isCommented) refuse(refusalCode.refused, '该商品现在不能评价')
    // Set before the reward, so that a second review of this line is refused and the 50 禾点 come
    // once.
    line.isCommented = true
    // Splitting an empty `img` gives one empty string; the filter removes it, leaving no pictures.
    addReview(user, line.productId, { score, content, pictures: img.split(',').filter(Boolean) })
    movePoints(user, '评价商品', 50)
  })
  // For a return, the app sends a list with one picture, and cuts a "," off the front of the answer.
  shop.on(commentEndpoints.AddReturnedPic, ({ picCode }) =>
    Array.isArray(picCode) ? `,${files.keep(String(picCode[0]))}` : files.keep(picCode),
  )

  shop.onGet(myCountEndpoints.CountOrderAll, (_, user) => {
    const orders = ordersOf(user)
    // `read` is text, and "true" needs both news and a count above 0: three usable coupons still
    // give "false".
    const state = (key: string, count: number, isNews: boolean): ShopIconState => ({
      key,
      count,
      read: isNews && count ? 'true' : 'false',
    })
    // To do means that the buyer has to act: pay an unpaid order or confirm a shipped one.
    return [
      state('toDoCount', orders.filter(({ status }) => status === unpaid || status === shipped).length, true),
      state('counponCount', piecesOf(user).filter(isUsable).length, false),
      state('waitShareCount', orders.filter(({ status }) => status === groupOpen).length, true),
    ]
  })
}

/**
 * Somebody else's order gets the same answer as an unknown number.
 */
const ownOrder = (user: User, orderId: string): Order =>
  ordersOf(user).find(({ id }) => id === orderId) ?? refuse(refusalCode.refused, '订单不存在')
