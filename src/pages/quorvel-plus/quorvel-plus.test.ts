import { expect, it } from 'vitest'
import { checkoutEndpoints } from '@/api/checkout'
import { hospitalOffer, membershipEndpoints, priceOf } from '@/api/membership'
import { orderType } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { networkProblem } from '@/common/failure'
import { getNew } from '@/common/request'
import { ordersInDoubt, usePaymentDoubt } from '@/components/pages/shop/paymentDoubt'
import { afterLogin } from '@/mixin/afterLogin'
import { openPage, pageUrl } from '@/platform/navigation'
import { topScreen } from '@/platform/screens'
import { membershipOf } from '../../../server/membership/data'
import { orderMembership } from '../../../server/membership/submit'
import { ordersOf, recordPayment } from '../../../server/shopOrder/data'
import { payWays } from '../../../server/shopOrder/order'
import { eventually, openApp, servers } from '../../../testing/app'
import { hear } from '../../../testing/heard'
import { comeBack } from '../../../testing/wakeAt'

const route = '/pages/quorvel-plus/quorvel-plus'
const payPage = 'pages/shop/shop-pay/shop-pay'
const heard = hear('OPEN_QUORVELPLUS_SUCCESS')

const buyer = () => servers.world.users.sample('patient')
const memberships = () => ordersOf(buyer()).filter(({ type }) => type === orderType.membership)

it('orders the chosen offer once, whatever answer was lost and however often the user comes back', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.tap('季卡会员')
  await app.tap('立即续费')
  await eventually(() => expect(app.toasts).toContain('请同意沃岚血糖数据存储服务'))
  expect(memberships()).toEqual([])

  await app.tap('同意')
  servers.faults.next(checkoutEndpoints.SubmitOrder, { answerLost: true })
  servers.faults.next(userInfo.orderList, {}) // before it orders, it looks; afterwards it cannot
  servers.faults.next(userInfo.orderList, { offline: true })
  await app.tap('立即续费')
  await eventually(() => expect(app.toasts).toContain(networkProblem))
  expect(memberships()).toHaveLength(1)
  await Promise.all([app.tap('立即续费'), app.tap('立即续费')])
  await eventually(() => expect(app.screen()).toBe(payPage))
  const [order] = memberships()
  expect(memberships()).toHaveLength(1)
  expect(topScreen()?.query).toMatchObject({ orderNumber: order?.id, action: 'quorvel-plus' })
  await app.sees('¥68.00')

  const buyAgain = async (offer: string) => {
    await app.tap('返回')
    await app.tap('放弃支付')
    await app.tap('同意')
    await app.tap(offer)
    await app.tap('立即续费')
    await eventually(() => expect(app.screen()).toBe(payPage))
  }
  await buyAgain('季卡会员')
  expect(memberships()).toHaveLength(1)
  servers.faults.next(checkoutEndpoints.SubmitOrder, { answerLost: true })
  await buyAgain('月卡会员')
  expect(memberships()).toHaveLength(2)
  expect(topScreen()?.query).toMatchObject({ orderNumber: memberships()[0]?.id })

  const offers = await getNew(membershipEndpoints.getOpenActivity)
  servers.newApi.onGet(membershipEndpoints.getOpenActivity, () => offers.map((one) => ({ ...one, BargainPrice: 9 })))
  await buyAgain('月卡会员')
  expect(memberships(), 'a sale has begun').toHaveLength(3)
  await app.sees('订单原来的金额是¥9.00')
})

it('orders once for whoever leaves before the answer and comes back', async () => {
  const order = async (app: Awaited<ReturnType<typeof openApp>>) => {
    await app.tap('同意')
    await app.tap('立即续费')
  }
  servers.faults.next(checkoutEndpoints.SubmitOrder, { delayMs: 1000 })
  await order(await openApp(route, { as: 'patient' }))
  await eventually(() => expect(servers.sentTo(checkoutEndpoints.SubmitOrder)).toHaveLength(1))
  const app = await openApp(route, { as: 'patient' })
  await order(app)
  await eventually(() => expect(app.screen()).toBe(payPage))
  expect(memberships()).toHaveLength(1)
})

it('sells to a guest what they have seen, once they know that they are a member already', async () => {
  const app = await openApp(route)
  await app.tap('同意')
  const offers = await getNew(membershipEndpoints.getOpenActivity)
  servers.newApi.onGet(membershipEndpoints.getOpenActivity, () => offers.toReversed())
  await app.tap('立即开通')
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  servers.signIn('patient')
  await afterLogin('LoginSuccess')
  await app.tap('返回')
  await app.sees('您已是沃岚PLUS会员')
  expect(memberships()).toEqual([])
  await app.tap('立即续费')
  await eventually(() => expect(app.screen()).toBe(payPage))
  expect(memberships()[0]?.lines[0]?.productId).toBe(offers[0]?.ProductId)
})

it('leads to the payment also who was elsewhere when the order was made', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同意')
  servers.shop.on(checkoutEndpoints.SubmitOrder, async () => {
    await openPage('/pages/my/setting/about-us/about-us')
    return orderMembership(buyer(), 8601)
  })
  await app.tap('立即续费')
  await eventually(() => expect(memberships()).toHaveLength(1))
  await app.tap('返回')
  await eventually(() => expect(app.screen()).toBe(payPage))
})

it('leads back to an order that may be paid already, and buys another one only for who wants both', async () => {
  const orderId = orderMembership(buyer(), 8601)
  servers.signIn('patient')
  usePaymentDoubt(orderId).addAttempt()
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同意')
  await app.tap('季卡会员')
  await app.tap('立即续费')
  await app.sees('要购买另一种会员吗？')
  await app.tap('取消')
  await app.tap('年卡会员')
  await app.tap('立即续费')
  await eventually(() => expect(app.screen()).toBe(payPage))
  await app.sees('如果您已经付款，请不要重复支付')
  expect(memberships()).toHaveLength(1)
})

it('sells another membership once buyer and shop know that the first one is paid', async () => {
  const doubt = usePaymentDoubt(orderMembership(buyer(), 8601))
  const [order] = memberships()
  const app = await openApp(route, { as: 'patient' })
  doubt.addAttempt()
  doubt.reportPaid()
  if (order) recordPayment(order, payWays.alipay, order.total)
  await app.tap('同意')
  await app.tap('立即续费')
  await eventually(() => expect(app.screen()).toBe(payPage))
  expect(memberships()).toHaveLength(2)
})

it('asks who has chosen a bank transfer before they pay once more', async () => {
  const orderId = orderMembership(buyer(), 8601)
  Object.assign(memberships()[0] ?? {}, payWays.corporate)
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同意')
  await app.tap('立即续费')
  await app.sees('上一笔会员订单正在等待对公转账')
  await app.tap('取消')
  expect(memberships().map(({ id }) => id)).toEqual([orderId])
  await app.tap('立即续费')
  await app.tap('继续购买')
  await eventually(() => expect(app.screen()).toBe(payPage))
  expect(memberships()).toHaveLength(2)
})

it('congratulates to an order that is paid, whatever the address says', async () => {
  const orderId = orderMembership(buyer(), 8601)
  const unpaid = await openApp(pageUrl(route, { isPay: true, orderId }), { as: 'patient' })
  await unpaid.sees('到期时间')
  await eventually(() => expect(servers.requests.some(({ path }) => path.includes('GetOrderInfo'))).toBe(true))
  expect(heard).toEqual([])

  const [order] = memberships()
  if (order) recordPayment(order, payWays.alipay, order.total)
  const opened = membershipOf(buyer()).present
  delete membershipOf(buyer()).present // the shop's news of the payment takes a while
  const paid = await openApp(pageUrl(route, { isPay: true, orderId }), { as: 'patient' })
  await paid.sees('恭喜您购买沃岚PLUS会员成功')
  expect(heard).toEqual(['OPEN_QUORVELPLUS_SUCCESS'])
  Object.assign(membershipOf(buyer()), { present: opened })
  await paid.tap('确定')
  await paid.sees('到期时间')
})

it('congratulates also who has left an unclear payment, as soon as the shop knows of it', async () => {
  const orderId = orderMembership(buyer(), 8601)
  servers.signIn('patient')
  usePaymentDoubt(orderId).addAttempt()
  const app = await openApp(pageUrl(`/${payPage}`, { orderNumber: orderId, action: 'quorvel-plus' }), { as: 'patient' })
  await app.tap('返回')
  await app.tap('放弃支付')
  await app.sees('到期时间')
  await eventually(() => expect(servers.sentTo(userInfo.orderDetail)).toHaveLength(1))
  expect(heard).toEqual([])

  const [order] = memberships()
  if (order) comeBack(() => recordPayment(order, payWays.alipay, order.total))
  await app.sees('恭喜您购买沃岚PLUS会员成功')
  expect([heard, ordersInDoubt()]).toEqual([['OPEN_QUORVELPLUS_SUCCESS'], []])
})

it('sells no second membership to somebody of whom it could not learn whether they have one', async () => {
  servers.faults.next(membershipEndpoints.getUserPlusMembership, { status: 500 })
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同意')
  servers.faults.next(membershipEndpoints.getUserPlusMembership, { status: 500 })
  await app.tap('立即开通')
  await eventually(() => expect(app.toasts.at(-1)).toBe('没有查到您的会员状态，请稍后再试'))
  await app.tap('立即开通')
  await app.sees('您已是沃岚PLUS会员')
  expect(memberships()).toEqual([])
})

it('does not take a membership of which it knows nothing for none', async () => {
  servers.faults.next(membershipEndpoints.getUserPlusMembership, { status: 500 })
  const app = await openApp(route, { as: 'patient' })
  await app.sees('重试')
  expect(app.text()).not.toContain('暂未开通')
})

it.each([{}, [], ''])('takes %j for no membership', async (none) => {
  servers.newApi.onGet(membershipEndpoints.getUserPlusMembership, () => none as never)
  const app = await openApp(route, { as: 'patient' })
  await app.sees('暂未开通沃岚PLUS服务')
  await app.sees('立即开通')
})

it('sells nothing to who may not buy any more', async () => {
  const app = await openApp(route, { as: 'patient' })
  await app.tap('同意')
  servers.newApi.onGet(membershipEndpoints.canOpenActivity, () => false)
  await app.tap('立即续费')
  await eventually(() => expect(app.toasts).toContain('暂无开通权限'))
  expect([memberships(), app.text().includes('立即续费')]).toEqual([[], false])
})

it.each([
  [hospitalOffer, -1, '365元', ''],
  [hospitalOffer, 0, '限时免费', '365元'],
  [hospitalOffer, 99, '99元', '365元'],
  [1, -1, '365元', ''],
  [1, 0, '0元', '365元'],
])('an offer of kind %i at %i yuan costs %s', (OpenWayId, BargainPrice, now, usual) => {
  const offer = { ProductId: 1, MembershipName: '', OpenWayId, BargainPrice, OriginalPrice: 365, Benefits: [] }
  expect(priceOf(offer)).toEqual({ now, usual })
})
