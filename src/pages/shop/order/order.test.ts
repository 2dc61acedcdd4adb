import { expect, it } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { usePaymentDoubt } from '@/components/pages/shop/paymentDoubt'
import { notices } from '@/platform/dialogs'
import { goBack, openPage, pageUrl, type PlainUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { closeOrder, ordersOf, recordPayment } from '../../../../server/shopOrder/data'
import { type Order, payWays } from '../../../../server/shopOrder/order'
import { orderItem } from '../../../../server/shopOrder/records'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { comeBack } from '../../../../testing/wakeAt'

const list = 'pages/shop/order/order'
const detail = 'pages/shop/order/detail'

const scrollToEnd = useListEnds()
const orders = () => ordersOf(servers.world.users.sample('patient'))
function orderIn(status: number): Order {
  const order = orders().find((other) => other.status === status)
  if (!order) throw new Error('no such order')
  return order
}

async function openFromList(order: Order) {
  const app = await openApp(`/${list}`, { as: 'patient' })
  await app.tap(order.id)
  await app.sees(`订单号：${order.id}`)
  return app
}

it('cancels an order once, though the answer got lost, and the list below knows', async () => {
  const order = orderIn(orderStatus.unpaid)
  const app = await openFromList(order)
  await app.tap('取消订单')
  await app.tap('取消')
  expect(servers.sentTo(userInfo.cancelOrder)).toEqual([])

  servers.faults.next(userInfo.cancelOrder, { answerLost: true })
  await app.tap('取消订单')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toContain('取消成功'))
  expect(servers.sentTo(userInfo.cancelOrder)).toEqual([{ orderId: order.id }])
  await app.sees('删除订单')
  await app.tap('返回')
  await eventually(() => expect(app.text().split(order.id)[1]).toMatch(/^ 交易关闭/))
})

it.each<PlainUrl>([
  '/pages/shop/order/order',
  pageUrl('/pages/shop/order/detail', { orderid: '1' }),
  pageUrl('/pages/shop/order/otherPayDetail', { orderId: '1' }),
  pageUrl('/pages/shop/order/refundDetail', { orderid: '1', pId: 1 }),
  pageUrl('/pages/shop/shipping/shipping', { orderId: '1' }),
  '/pages/shop/shop-cart/shop-cart',
  '/pages/shop/user/coupon/coupon',
])('lets a guest who opens %s log in, without a word of a login that has ended', async (url) => {
  const app = await openApp(url)
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  expect(app.toasts).toEqual([])
})

it('warns whoever cancels an order that they may have paid', async () => {
  const order = orderIn(orderStatus.unpaid)
  const app = await openFromList(order)
  usePaymentDoubt(order.id).addAttempt()
  await app.tap('取消订单')
  await app.sees('如果您已经付款，请不要取消订单。')
})

it('says why the shop does not cancel an order, and shows how it stands', async () => {
  const order = orderIn(orderStatus.unpaid)
  const app = await openFromList(order)
  recordPayment(order, payWays.alipay, order.total) // on another phone
  await app.tap('取消订单')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toContain('订单状态已变化，不能取消'))
  await app.sees('等待发货')
  expect(app.text()).not.toContain('取消订单')
})

it('offers no payment for an order that was cancelled meanwhile', async () => {
  const app = await openApp(`/${list}`, { as: 'patient' })
  await app.sees('去付款')
  await openPage('/pages/shop/user/address/address')
  closeOrder(orderIn(orderStatus.unpaid), '用户取消')
  await goBack()
  await eventually(() => expect(app.text()).not.toContain('去付款'))
  expect(app.screen()).toBe(list)
})

it('takes a deleted order out of the list, and warns of a return that goes with it', async () => {
  const order = orderIn(orderStatus.received)
  const app = await openFromList(order)
  await app.tap('删除订单')
  expect(app.text()).not.toContain('售后申请')
  await app.tap('取消')
  for (const line of order.lines) line.isReturned = true
  comeBack()
  await app.sees('查看退货详情')
  await app.tap('删除订单')
  await app.sees('该订单有售后申请，删除后将无法查看和跟进。')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe(list))
  expect(app.text()).not.toContain(order.id)
  expect(orders()).not.toContain(order)
})

it('leads from the receipt to the review, after which nothing is left to do', async () => {
  const order = orderIn(orderStatus.shipped)
  const app = await openFromList(order)
  servers.faults.next(userInfo.orderTakeDelivery, { answerLost: true })
  await app.tap('确认收货')
  await app.tap('确定')
  await app.type('请输入评价内容,最多500字', '很舒服')
  expect(notices.toast).toBeUndefined()
  await app.tap('发表评价')
  await eventually(() => expect(app.screen()).toBe(detail))
  await app.sees('交易成功')
  await eventually(() => expect(app.text()).not.toContain('确认收货'))
  expect(app.text()).not.toContain('评价有礼')
  await app.tap('返回')
  await eventually(() => expect(app.text().split(order.id)[1]).toMatch(/^ 交易成功/))
})

it('shows where a parcel is, though the list does not know its number', async () => {
  const app = await openApp(pageUrl(`/${list}`, { orderType: 2 }), { as: 'patient' })
  await app.tap('查看物流')
  await app.sees(orderIn(orderStatus.shipped).parcel?.number ?? '')
  await app.sees('派件中')
  await app.sees('商家已发货，包裹已由快递员揽收')
})

it('asks the shop when the time to pay is over, and never offers to delete what somebody has paid', async () => {
  const order = orderIn(orderStatus.unpaid)
  order.closeAt = new Date(Date.now() + 2500)
  const app = await openApp(pageUrl(`/${detail}`, { orderid: order.id }), { as: 'patient' })
  await app.sees('剩余支付时间')
  recordPayment(order, payWays.wechat, order.total)
  servers.faults.next(userInfo.orderDetail, { delayMs: 300 })
  await eventually(() => expect(app.text()).not.toContain('去付款'))
  expect(app.text()).not.toContain('删除订单')
  await app.sees('等待发货')
  expect(app.text()).not.toContain('删除订单')
})

it('shows the orders of the tab in sight, whichever answer comes last, and asks on after a short page', async () => {
  const shown = () => document.querySelector('[role=tabpanel]:not([inert])')?.textContent
  const [shipped, toShip] = [orderIn(orderStatus.shipped), orderIn(orderStatus.toShip)]
  const body = JSON.stringify({ Status: 0, Result: [orderItem(toShip)] })
  servers.faults.next(userInfo.orderList, { delayMs: 400 })
  const app = await openApp(pageUrl(`/${list}`, { orderType: 2 }), { as: 'patient' })
  servers.faults.next(userInfo.orderList, { body })
  await app.tap('待发货')
  await app.sees(toShip.id)
  await pause(500)
  expect(shown()).not.toContain(shipped.id)
  await scrollToEnd()
  await eventually(() => expect(servers.sentTo(userInfo.orderList)).toContainEqual({ st: 1, page: 2 }))
  await eventually(() => expect(shown()).toContain('没有更多订单了~'))
})
