import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { orderStatus } from '@/api/shopOrder'
import { payEndpoints } from '@/api/shopPay'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { usePaymentDoubt } from '@/components/pages/shop/paymentDoubt'
import { waitsMs } from '@/components/pages/shop/usePayment'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { notices } from '@/platform/dialogs'
import { goBack, openPage, pageUrl, pressBack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { topScreen } from '@/platform/screens'
import { campaignsOf } from '../../../../server/checkout/campaigns'
import { orderMembership } from '../../../../server/membership/submit'
import { addOrder, closeOrder, ordersOf, recordPayment } from '../../../../server/shopOrder/data'
import { payWays } from '../../../../server/shopOrder/order'
import { provideSimulators, simulators } from '../../../../simulators'
import { stage } from '../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { comeBack } from '../../../../testing/wakeAt'
import { withoutEntities } from './orderText'

vi.mock('@/nativeplugins/dataEventPlugin', { spy: true })
Object.assign(waitsMs, { looks: [0, 10], answer: 10, payment: 300 })

const heard = hear('PaySuccess')
const success = 'pages/shop/shop-pay-success/shop-pay-success'

let remove = () => {}
beforeEach(() => (remove = provideSimulators()))
afterEach(() => remove())

function unpaidOrder() {
  const order = ordersOf(servers.world.users.sample('patient')).find(({ status }) => status === orderStatus.unpaid)
  if (!order) throw new Error('no unpaid order')
  return order
}
function unpaidMembership() {
  orderMembership(servers.world.users.sample('patient'), 8601)
  return unpaidOrder()
}
const payPage = '/pages/shop/shop-pay/shop-pay'
const payUrl = (order = unpaidOrder()) => pageUrl(payPage, { orderNumber: order.id })
const openPay = (order = unpaidOrder()) => openApp(payUrl(order), { as: 'patient' })
type Outcome = typeof simulators.payment.next.outcome
const nextPayment = (outcome: Outcome) => (simulators.payment.next.outcome = outcome)
const isPaidAndShown = (route = success) => eventually(() => expect(topScreen()?.route).toBe(route))

it.each([
  ['支付宝支付', 'paid'],
  ['微信支付', 'paid'],
  ['支付宝支付', 'paidUnclearly'],
] as const)('%s that ends as "%s" is one payment', async (way, outcome) => {
  const order = unpaidOrder()
  nextPayment(outcome)
  const app = await openPay()
  await app.sees('¥118.00')
  await Promise.all([app.tap(way), app.tap(way)])
  await isPaidAndShown()
  expect([order.payments, heard]).toEqual([[118], ['PaySuccess']])
})

const { GetPayOrderInfo, AlipayTradeAppPay, WeChatLoad, AddOrderPayAnother, PayOrder } = payEndpoints

it.each(['支付宝支付', '微信支付', '微信好友代付', '对公转账', '余额支付(500)'])(
  'takes no other amount by %s than the buyer has read, however early they tap',
  async (way) => {
    servers.faults.next(GetPayOrderInfo, { delayMs: 500 })
    const read = { orderNumber: unpaidOrder().id, totalCash: '108.00' }
    const app = await openApp(pageUrl(payPage, read), { as: 'patient' })
    await app.tap(way)
    await app.sees('订单原来的金额是¥108.00，现在应付¥118.00。')
    expect(
      [AlipayTradeAppPay, WeChatLoad, AddOrderPayAnother, PayOrder].flatMap((path) => servers.sentTo(path)),
    ).toEqual([])
    await app.tap('确定')
    await app.tap(way)
    await eventually(() => expect(`/${app.screen()}`).not.toBe(payPage))
  },
)

it('can be paid also where the shop does not say what is due', async () => {
  servers.faults.next(GetPayOrderInfo, { code: 500, tips: '系统繁忙，请稍后再试', times: 9 })
  const app = await openApp(pageUrl(payPage, { orderNumber: unpaidOrder().id, totalCash: 118 }), { as: 'patient' })
  await app.tap('对公转账')
  await app.sees('应付金额: ¥118.00')
})

it('shows no more that it waits for the amount once the buyer has left', async () => {
  servers.faults.next(GetPayOrderInfo, { delayMs: 1000 })
  const app = await openPay()
  await app.tap('支付宝支付')
  await app.sees('加载中')
  pressBack()
  await app.tap('放弃支付')
  await isPaidAndShown('pages/shop/order/detail')
  await eventually(() => expect(notices.loading).toBeUndefined())
  expect(servers.sentTo(AlipayTradeAppPay)).toEqual([])
})

it('lets a buyer go whose payment was refused because the order is closed', async () => {
  const order = unpaidOrder()
  const app = await openPay(order)
  await app.sees('¥118.00')
  closeOrder(order, '用户取消')
  await app.tap('支付宝支付')
  await eventually(() => expect(app.toasts).toEqual(['订单已取消，不能支付']))
  await eventually(() => expect(app.text()).not.toContain('¥118.00'))
  pressBack()
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
})

it('asks nobody for money who has given up while it was prepared', async () => {
  const order = unpaidOrder()
  nextPayment('paid')
  servers.faults.next(AlipayTradeAppPay, { delayMs: 500 })
  const app = await openPay(order)
  await app.sees('¥118.00')
  await app.tap('支付宝支付')
  pressBack()
  await app.tap('放弃支付')
  await isPaidAndShown('pages/shop/order/detail')
  await pause(600)
  expect(order.payments).toEqual([])
})

it.each([
  ['对公转账', GetPayOrderInfo, PayOrder],
  ['微信支付', WeChatLoad, undefined],
])('pays nothing by %s before the buyer has said whether they give up', async (way, late, behind) => {
  const order = unpaidOrder()
  nextPayment('paid')
  servers.faults.next(late, { delayMs: 500 })
  const app = await openPay(order)
  await app.tap(way)
  pressBack()
  await app.sees('放弃支付')
  await pause(700)
  expect([order.payments, behind ? servers.sentTo(behind) : []]).toEqual([[], []])
  await app.tap('继续支付')
  await eventually(() => expect(`/${app.screen()}`).not.toBe(payPage))
})

it('finds a payment of which nobody has told, once the user is back', async () => {
  const order = unpaidOrder()
  nextPayment('paidSilently')
  const app = await openPay()
  await app.tap('支付宝支付')
  await eventually(() => expect(order.payments).toHaveLength(1))
  comeBack()
  await isPaidAndShown()
  expect([order.payments, heard]).toEqual([[118], ['PaySuccess']])
})

it('looks no longer for a payment that it has found', async () => {
  const { looks } = waitsMs
  onTestFinished(() => void Object.assign(waitsMs, { looks }))
  waitsMs.looks = [0, 30_000]
  nextPayment('paidUnclearly')
  await (await openPay()).tap('支付宝支付')
  await isPaidAndShown()
  await eventually(() => expect(notices.loading).toBeUndefined())
})

it('knows after a restart that a payment was begun, and takes no second one unasked', async () => {
  nextPayment('silent')
  const first = await openPay()
  await first.tap('支付宝支付')
  await first.sees('上一次支付还没有结果。如果您已经付款，请不要重复支付。')

  nextPayment('paid')
  const app = await openPay()
  await app.tap('微信支付')
  await app.sees('确定没有付款，要重新支付吗？')
  await app.tap('取消')
  expect(servers.sentTo(payEndpoints.WeChatLoad.path)).toEqual([])
  await app.tap('微信支付')
  await app.tap('重新支付')
  await isPaidAndShown()
})

it('takes no second payment unasked where the shop has not heard of the first one yet', async () => {
  const order = unpaidOrder()
  const { status, isPaid } = order
  nextPayment('paid')
  await (await openPay(order)).tap('支付宝支付')
  await isPaidAndShown()
  Object.assign(order, { status, isPaid })
  const app = await openPay(order)
  await app.tap('支付宝支付')
  await app.tap('取消')
  expect(order.payments).toEqual([118])
})

it.each(['对公转账', '微信好友代付'])('lets nobody pay by %s before an earlier payment is clear', async (way) => {
  nextPayment('silent')
  await (await openPay()).tap('支付宝支付')
  const app = await openPay()
  await app.tap(way)
  await app.sees('确定没有付款，要重新支付吗？')
  await app.tap('取消')
  expect([servers.sentTo(payEndpoints.PayOrder), servers.sentTo(payEndpoints.AddOrderPayAnother)]).toEqual([[], []])
})

it('knows what another tab with the same order has begun, and how it has ended', async () => {
  const order = unpaidOrder()
  const app = await openPay(order)
  await app.sees('¥118.00')
  usePaymentDoubt(order.id).addAttempt()
  await app.tap('微信支付')
  await app.sees('确定没有付款，要重新支付吗？')
  await app.tap('取消')
  expect(app.text()).toContain('上一次支付还没有结果。')
  comeBack(usePaymentDoubt(order.id).clear)
  await eventually(() => expect(app.text()).not.toContain('上一次支付还没有结果。'))
})

it('remembers a payment in doubt while other orders are paid, and shows what it was once it is found', async () => {
  const order = unpaidOrder()
  const other = { ...order, id: `${order.id}9`, payments: [] }
  addOrder(other)
  nextPayment('silent')
  await (await openPay(order)).tap('支付宝支付')
  nextPayment('paid')
  await (await openPay(other)).tap('支付宝支付')
  await isPaidAndShown()
  await (await openPay(order)).sees('上一次支付还没有结果。')

  recordPayment(order, payWays.alipay, 118)
  const app = await openPay(order)
  await isPaidAndShown()
  await app.sees('¥118.00')
})

it.each([
  ['what the shop says of a closed order', '订单已取消，不能支付', {}],
  ['that the shop has not answered', '网络连接不稳定，请检查您的网络设置', { offline: true }],
])('tells who asks after an unclear payment %s, and stays in doubt', async (_, text, fault) => {
  const order = unpaidOrder()
  const app = await openPay(order)
  await app.sees('¥118.00')
  usePaymentDoubt(order.id).addAttempt()
  comeBack()
  await app.sees('上一次支付还没有结果。')
  if ('offline' in fault) servers.faults.next(payEndpoints.GetPayOrderInfo, fault)
  else closeOrder(order, '超时未支付')
  await app.tap('查询支付结果')
  await eventually(() => expect(app.toasts.at(-1)).toBe(text))
  await app.sees('上一次支付还没有结果。')
  expect(app.toasts).not.toContain('还没有收到付款，请稍后再查询')
})

it('finds for whoever asks after a payment also one that reaches the shop some seconds later', async () => {
  const app = await openPay()
  await app.sees('¥118.00')
  usePaymentDoubt(unpaidOrder().id).addAttempt()
  comeBack()
  await app.sees('上一次支付还没有结果。')
  const due = [118, 0]
  servers.shop.on(GetPayOrderInfo, () => due.shift() ?? 0)
  await app.tap('查询支付结果')
  await isPaidAndShown()
  expect(app.toasts).toEqual([])
})

it('lets go who has asked after a payment and learned that the order is closed', async () => {
  const order = unpaidOrder()
  const app = await openPay(order)
  await app.sees('¥118.00')
  usePaymentDoubt(order.id).addAttempt()
  comeBack()
  await app.sees('上一次支付还没有结果。')
  closeOrder(order, '超时未支付')
  await app.tap('查询支付结果')
  await eventually(() => expect(app.text()).not.toContain('¥118.00'))
  pressBack()
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
})

it('has paid when the user comes back from where a message has led them', async () => {
  const order = unpaidOrder()
  nextPayment('paid')
  servers.faults.next(payEndpoints.AlipayTradeAppPay, { delayMs: 200 })
  const app = await openPay()
  await app.tap('支付宝支付')
  await openPage('/pages/shop/user/address/address')
  await eventually(() => expect(heard).toEqual(['PaySuccess']))
  expect([order.payments, app.screen()]).toEqual([[118], 'pages/shop/user/address/address'])
  await goBack()
  await isPaidAndShown()
})

/** Gives what ends the next payment so. */
function laterPayment(outcome: Outcome): () => void {
  let end = () => {}
  vi.spyOn(stage, 'ask').mockReturnValue(new Promise((resolve) => (end = () => resolve(outcome))))
  nextPayment('ask')
  return () => end()
}

it.each([
  [undefined, unpaidOrder, '等待发货'],
  ['quorvel-plus', unpaidMembership, '恭喜您购买沃岚PLUS会员成功'],
] as const)('tells who has given up (%s) before their payment was through that it is', async (action, order, news) => {
  const pay = laterPayment('paid')
  const app = await openApp(pageUrl(payPage, { orderNumber: order().id, action }), { as: 'patient' })
  await app.tap('支付宝支付')
  await app.sees('上一次支付还没有结果。')
  pressBack()
  await app.tap('放弃支付')
  await app.sees(action ? '到期时间' : '等待付款')
  pay()
  await app.sees(news)
})

it('believes a cancel that comes late', async () => {
  const cancel = laterPayment('cancelled')
  const app = await openPay()
  await app.tap('支付宝支付')
  await app.sees('正在确认支付结果')
  await eventually(() => expect(app.text()).not.toContain('正在确认支付结果'))
  expect(app.text()).toContain('上一次支付还没有结果。')
  cancel()
  await eventually(() => expect(app.text()).not.toContain('上一次支付还没有结果。'))
})

it('goes on after a cancel when the user wants to', async () => {
  const order = unpaidOrder()
  nextPayment('cancelled')
  const app = await openPay()
  await app.tap('支付宝支付')
  await app.sees('用户取消')
  nextPayment('paid')
  await app.tap('继续支付')
  await isPaidAndShown()
  expect(order.payments).toEqual([118])
})

it('asks who goes on after a cancel for no other amount than they have read', async () => {
  nextPayment('cancelled')
  const app = await openPay()
  await app.sees('¥118.00')
  await app.tap('支付宝支付')
  await app.sees('用户取消')
  servers.faults.next(GetPayOrderInfo, { delayMs: 300, body: JSON.stringify({ Status: 0, Result: 128 }) })
  comeBack()
  await app.tap('继续支付')
  await app.sees('订单原来的金额是¥118.00，现在应付¥128.00。')
  expect(servers.sentTo(AlipayTradeAppPay)).toHaveLength(1)
})

it('asks before it charges again where a payment was unclear and the next one cancelled', async () => {
  nextPayment('failed')
  const app = await openPay()
  await app.tap('支付宝支付')
  await app.sees('如果已经扣款，请不要重复支付')
  nextPayment('cancelled')
  await app.tap('继续支付')
  await app.sees('用户取消')
  await app.tap('继续支付')
  await app.sees('确定没有付款，要重新支付吗？')
  await app.tap('取消')
  expect(servers.sentTo(AlipayTradeAppPay)).toHaveLength(2)
  await app.sees('上一次支付还没有结果。')
})

it('leads on at once where nothing is due, without news of a payment', async () => {
  const paid = ordersOf(servers.world.users.sample('patient')).find(({ isPaid }) => isPaid)
  await openPay(paid)
  await isPaidAndShown()
  expect(heard).toEqual([])
})

it.each(['支付宝支付', '微信好友代付', '对公转账', '余额支付(500)'])(
  'leads on by %s where the order turns out to be paid',
  async (way) => {
    const order = unpaidOrder()
    const app = await openPay(order)
    await app.sees('余额支付(500)')
    recordPayment(order, payWays.alipay, 118)
    await app.tap(way)
    await isPaidAndShown()
    expect([order.payments, app.toasts]).toEqual([[118], ['订单已支付']])
  },
)

it('shows whoever comes back what has become of the order on another phone', async () => {
  const [paid, cancelled] = [unpaidOrder(), { ...unpaidOrder(), id: '20240305', payments: [] }]
  addOrder(cancelled)
  let app = await openPay(cancelled)
  await app.sees('¥118.00')
  comeBack(() => closeOrder(cancelled, '用户取消'))
  await app.sees('订单已取消，不能支付')
  expect(app.text()).not.toContain('¥118.00')
  pressBack()
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index')) // nothing is lost by that

  app = await openPay(paid)
  await app.sees('¥118.00')
  comeBack(() => recordPayment(paid, payWays.alipay, 118))
  await isPaidAndShown()
  await app.sees('¥118.00')
})

it('counts a payment once, though an older pay page of the order finds it paid, too', async () => {
  const order = { ...unpaidOrder(), id: '20240306', payments: [] }
  addOrder(order)
  nextPayment('paid')
  const { id } = umaAppShopEvent.event_shop_pay_success
  const counted = () => vi.mocked(trigger).mock.calls.filter(([event]) => event.id === id)
  const before = counted().length
  const app = await openPay(order)
  await app.sees('¥118.00')
  await openPage(payUrl(order))
  await app.tap('支付宝支付')
  await isPaidAndShown()
  await goBack()
  await isPaidAndShown()
  expect(counted()).toHaveLength(before + 1)
})

/** One minute before its end. */
async function openCampaign() {
  vi.setSystemTime(new Date('2024-03-05T10:00:00+08:00'))
  campaignsOf(servers.world).pay = {
    StartTime: '2024-03-05 09:00:00',
    EndTime: '2024-03-05 10:01:00',
    Discount: 90,
  }
  const order = unpaidOrder()
  const app = await openPay(order)
  await app.sees('总价再打九折： ¥106.20')
  return { ...app, order }
}
const afterCampaign = new Date('2024-03-05T10:03:00+08:00')

it('promises no discount that has ended meanwhile', async () => {
  const app = await openCampaign()
  vi.setSystemTime(afterCampaign)
  await eventually(() => expect(app.text()).not.toContain('总价再打九折'))
  nextPayment('paid')
  await app.tap('支付宝支付')
  await isPaidAndShown()
  await app.sees('¥118.00')
  expect(app.order.payments).toEqual([118])
})

it('names the sum that was paid also when the discount has ended since', async () => {
  const app = await openCampaign()
  nextPayment('paidSilently')
  await app.tap('支付宝支付')
  await eventually(() => expect(app.order.payments).toEqual([106.2]))
  comeBack(() => vi.setSystemTime(afterCampaign))
  await isPaidAndShown()
  await app.sees('¥106.20')
})

it.each([
  ['', '¥118.00'],
  [', also where the shop is too busy to name its amount', '系统繁忙，请稍后再试'],
])('asks before an unpaid order is left, and then shows it%s', async (_, seen) => {
  if (!seen.startsWith('¥')) servers.faults.next(payEndpoints.GetPayOrderInfo, { code: 500, tips: seen })
  const app = await openPay()
  await app.sees(seen)
  pressBack()
  await app.sees('您的订单在30分钟内未支付将自动取消')
  await app.tap('放弃支付')
  await isPaidAndShown('pages/shop/order/detail')
})

it('hands Alipay the text that the shop has signed', () => {
  expect(withoutEntities('a=1&amp;b=&quot;x&quot;&#38;c=&#x4f60;&amp;amp;&unknown;')).toBe(
    'a=1&b="x"&c=你&amp;&unknown;',
  )
})
