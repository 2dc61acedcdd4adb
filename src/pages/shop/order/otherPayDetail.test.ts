import { afterEach, beforeEach, expect, it } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { waitsMs } from '@/components/pages/shop/usePayment'
import { pageUrl } from '@/platform/navigation'
import { campaignsOf } from '../../../../server/checkout/campaigns'
import { closeOrder, ordersOf, recordPayment } from '../../../../server/shopOrder/data'
import { payWays } from '../../../../server/shopOrder/order'
import { provideSimulators, simulators } from '../../../../simulators'
import { openApp, servers } from '../../../../testing/app'
import { comeBack } from '../../../../testing/wakeAt'

waitsMs.looks = [0, 10]

let remove = () => {}
beforeEach(() => (remove = provideSimulators()))
afterEach(() => remove())

function openAs(as: 'patient' | 'counselor') {
  const buyer = servers.world.users.sample('patient')
  const order = ordersOf(buyer).find(({ status }) => status === orderStatus.unpaid)
  if (!order) throw new Error('no unpaid order')
  const url = pageUrl('/pages/shop/order/otherPayDetail', { orderId: order.id, shareUserId: buyer.id })
  return openApp(url, { as }).then((app) => ({ ...app, order }))
}

it('lets a friend pay, for less while the campaign runs', async () => {
  campaignsOf(servers.world).friendPay = {
    StartTime: '2020-01-01 00:00:00',
    EndTime: '2099-01-01 00:00:00',
    Discount: 90,
  }
  simulators.payment.next.outcome = 'paid'
  const app = await openAs('counselor')
  await app.sees('请帮我付一下这件商品吧,谢谢啦~')
  await app.sees('¥106.20')
  await app.tap('立即支付')
  await app.sees('订单已支付')
  await app.sees('去首页逛逛')
  expect(app.order.payments).toEqual([106.2])
})

it('leaves the order to be paid when the friend backs out', async () => {
  simulators.payment.next.outcome = 'cancelled'
  const app = await openAs('counselor')
  await app.tap('立即支付')
  await app.sees('立即支付')
  expect([app.order.payments, app.order.status]).toEqual([[], orderStatus.unpaid])
})

it('offers a friend no longer to pay what its buyer has cancelled meanwhile', async () => {
  const app = await openAs('counselor')
  await app.sees('立即支付')
  closeOrder(app.order, '用户取消')
  await app.tap('立即支付')
  await app.sees('订单已取消')
  expect(app.text()).not.toContain('立即支付')
})

it('takes no second payment from a friend, whichever way, while their first one is in doubt', async () => {
  simulators.payment.next.outcome = 'failed'
  const app = await openAs('counselor')
  await app.tap('立即支付')
  await app.sees('上一次支付还没有结果。')
  await app.tap('余额支付(500)')
  await app.tap('取消')
  expect(app.order.payments).toEqual([])
})

it('knows that the friend has paid when the buyer comes back from them', async () => {
  const app = await openAs('patient')
  await app.sees('发送给微信好友')
  recordPayment(app.order, payWays.wechat, 118)
  comeBack()
  await app.sees('订单已支付')
})

it('lets the buyer send the order to a friend, and not pay it here', async () => {
  const app = await openAs('patient')
  await app.sees('发送给微信好友')
  expect(app.text()).not.toContain('立即支付')
})
