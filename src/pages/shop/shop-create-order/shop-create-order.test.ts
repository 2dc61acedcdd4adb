import { describe, expect, it } from 'vitest'
import { checkoutEndpoints } from '@/api/checkout'
import { groupActivityEndpoints } from '@/api/groupActivity'
import { formatPrice } from '@/api/priceUtil'
import { productDetailEndpoints } from '@/api/product'
import { cartEndpoints } from '@/api/shopCart'
import { orderStatus } from '@/api/shopOrder'
import { payEndpoints } from '@/api/shopPay'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import { getToken, getTokenInfo, setToken } from '@/common/storage'
import { usePaymentDoubt } from '@/components/pages/shop/paymentDoubt'
import { notices } from '@/platform/dialogs'
import { goBack, openPage, pageUrl, pressBack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { orderLineFor } from '../../../../server/checkout/queries'
import { signToken } from '../../../../server/core/tokens'
import { findProduct } from '../../../../server/product/catalogue'
import { addressesOf, placeOf } from '../../../../server/shopAddress/data'
import { regionIds } from '../../../../server/shopAddress/regions'
import { cartOf } from '../../../../server/shopCart/data'
import { isUsable, piecesOf } from '../../../../server/shopCoupon/data'
import { closeOrder, ordersOf, recordPayment } from '../../../../server/shopOrder/data'
import { payWays } from '../../../../server/shopOrder/order'
import { movePoints, pointsOf } from '../../../../server/shopPoints/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { comeBack } from '../../../../testing/wakeAt'

const submit = checkoutEndpoints.SubmitOrder.path
const [cereal, nuts, strips, meter, preSale, points] = [502, 304, 74, 104, 149, 701]

const buyer = () => servers.world.users.sample('patient')
/** Orders that were made here; the sample ones have taken nothing out of stock. */
const newOrders = () => ordersOf(buyer()).filter(({ lines }) => lines.some(({ purchase }) => purchase))

async function openOrder(productId: number | undefined, query: object = {}) {
  const product = findProduct(servers.world, productId ?? 0)
  if (!product) throw new Error('no product')
  const app = await openApp(
    pageUrl('/pages/shop/shop-create-order/shop-create-order', {
      type: 'detail',
      products: [orderLineFor(buyer(), product, 1)],
      ...query,
    }),
    { as: 'patient' },
  )
  const isHandedOn = () => eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay/shop-pay'))
  return { ...app, isHandedOn }
}

it('waits for everything that applies, however early the buyer taps, and charges what it shows', async () => {
  servers.faults.next(checkoutEndpoints.LoadAddress, { delayMs: 500 })
  const app = await openOrder(cereal, { ReportID: 'R7' })
  await app.tap('去结算')
  await app.isHandedOn()
  const [order] = newOrders()
  expect(servers.sentTo(submit)).toMatchObject([
    { reportID: 'R7', payScore: order?.points, couponRecordId: order?.coupon?.id },
  ])
  expect([order?.coupon?.coupon.price, (order?.points ?? 0) > 0]).toEqual([10, true])
})

it.each([
  ['add-ons', checkoutEndpoints.GetProductCollocationList, '为您推荐专享优惠商品'],
  ['address', checkoutEndpoints.LoadAddress, '快递收货地址'],
])('draws what can be chosen below the %s once they are there', async (_, late, text) => {
  servers.faults.next(late, { delayMs: 500 })
  const app = await openOrder(strips)
  await app.sees('配送方式')
  expect(app.text()).toContain(text)
})

it('waits for the answer of whoever is asked how they get the order, however early they tap', async () => {
  servers.faults.next(checkoutEndpoints.GetDeliveryScopeListV2, { delayMs: 500 })
  const app = await openOrder(meter)
  await app.tap('去结算')
  await app.tap('取消')
  await app.sees(addressesOf(buyer())[0]?.Address ?? '')
  expect(newOrders()).toEqual([])
  await app.tap('去结算')
  await app.isHandedOn()
  expect(servers.sentTo(submit)).toMatchObject([{ deliverType: 0, addressId: addressesOf(buyer())[0]?.ID }])
})

it('waits for another tap of whoever was asked anything meanwhile', async () => {
  servers.faults.next(checkoutEndpoints.HasUnpaid, { delayMs: 400 })
  servers.faults.next(checkoutEndpoints.GetUserUsableScore, { delayMs: 800 })
  const unpaid = ordersOf(buyer()).find(({ status }) => status === orderStatus.unpaid)
  const app = await openOrder(unpaid?.lines[0]?.productId)
  await app.tap('去结算')
  await app.tap('继续购买')
  await app.sees('可用')
  await pause(300)
  expect(newOrders()).toEqual([])
  await app.tap('去结算')
  await app.isHandedOn()
})

it('says before the payment that the order has become dearer while the buyer was away', async () => {
  const app = await openOrder(cereal)
  await app.sees('¥116.60')
  movePoints(buyer(), '购物抵扣', -pointsOf(buyer()))
  servers.faults.next(checkoutEndpoints.GetUserUsableScore, { delayMs: 300 })
  comeBack()
  await app.tap('去结算')
  await app.sees('订单原来的金额是¥116.60，现在应付¥149.60。')
})

it.each([
  ['their 禾点 are counted', () => openOrder(cereal), checkoutEndpoints.GetUserUsableScore],
  ['their cart is compared', openCartOrder, cartEndpoints.GetCartList],
])('orders nothing behind the reminder of whoever wants to leave while %s', async (_, open, late) => {
  const app = await open()
  await app.sees('-¥10.00')
  servers.faults.next(late, { delayMs: 500 })
  comeBack()
  await app.tap('去结算')
  pressBack()
  await app.sees('残忍离开')
  await pause(800)
  expect(newOrders()).toEqual([])
  await app.tap('继续使用')
  await app.tap('去结算')
  await app.isHandedOn()
})

it('needs no add-ons, and no discount where the shop has none', async () => {
  const none = { body: JSON.stringify({ Status: 0, Result: null }) }
  const { GetOrderDiscount, GetOrderLimitDiscount, GetLimitDiscountSingle } = checkoutEndpoints
  for (const discount of [GetOrderDiscount, GetOrderLimitDiscount, GetLimitDiscountSingle])
    servers.faults.next(discount, { ...none, times: 9 })
  servers.shop.on(checkoutEndpoints.GetProductCollocationList, () => new Promise(() => {}))
  const app = await openOrder(strips)
  await app.sees('合计： ¥40.60')
  expect(app.text()).not.toContain('加载失败')
  await app.tap('去结算')
  await app.isHandedOn()
})

it('shows the amount that the order then has, whatever the buyer changes', async () => {
  const app = await openOrder(cereal)
  await app.sees('-¥10.00')
  await app.tap('优惠券：')
  await app.tap('不使用')
  await app.sees('-¥0.00')
  await app.tap('使用禾点')
  await app.sees('¥159.60')
  await app.tap('去结算')
  await app.isHandedOn()
  const [order] = newOrders()
  expect([formatPrice(order?.total), order?.points, order?.coupon]).toEqual(['159.60', 0, undefined])
})

it('is in the list of orders from which the buyer has come, when they pay later', async () => {
  const product = findProduct(servers.world, cereal)
  if (!product) throw new Error('no product')
  const app = await openApp('/pages/shop/order/order', { as: 'patient' })
  await app.sees('等待付款')
  const products = [orderLineFor(buyer(), product, 1)]
  await openPage('/pages/shop/shop-create-order/shop-create-order', { type: 'detail', products })
  await app.tap('去结算')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay/shop-pay'))
  await goBack()
  await app.sees(newOrders()[0]?.id ?? 'no order')
})

it('tells the pages below once of an order, since they load anew', async () => {
  let told = 0
  const off = events.on('OrderCreateSuccessToPay', () => told++)
  const app = await openOrder(cereal)
  await app.tap('去结算')
  await app.isHandedOn()
  await pause(50)
  off()
  expect(told).toBe(1)
})

it('makes one order of two taps and of a lost answer', async () => {
  const app = await openOrder(cereal)
  servers.faults.next(submit, { answerLost: true })
  await Promise.all([app.tap('去结算'), app.tap('去结算').catch(() => {})])
  await eventually(() => expect(newOrders()).toHaveLength(1))
  expect(app.screen()).toBe('pages/shop/shop-create-order/shop-create-order')
  comeBack() // the coupon and the 禾点 are in the order now
  await openPage('/pages/shop/user/address/address')
  await goBack()
  await app.tap('去结算')
  await app.isHandedOn()
  expect([newOrders().length, servers.sentTo(submit).length]).toEqual([1, 1])
})

it('orders nothing as long as it cannot tell the order of a lost answer from earlier ones', async () => {
  servers.faults.next(userInfo.orderList, { code: 500, tips: '系统繁忙，请稍后再试', times: 2 })
  const app = await openOrder(cereal)
  servers.faults.next(submit, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toEqual(['系统繁忙，请稍后再试']))
  expect(newOrders()).toEqual([])
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await app.tap('去结算')
  await app.isHandedOn()
  expect(newOrders()).toHaveLength(1)
})

it('tells who has left after a lost answer that their order was made, before they give their 禾点 again', async () => {
  const exchange = () => openOrder(points, { productType: 'score' })
  servers.faults.next(submit, { answerLost: true })
  const app = await exchange()
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  const again = await exchange()
  await again.tap('查看订单')
  await eventually(() => expect(again.screen()).toBe('pages/shop/order/detail'))
  expect(newOrders()).toHaveLength(1)
})

it('tells who orders again after a restart that their order was made, though its page has not led on yet', async () => {
  const exchange = () => openOrder(points, { productType: 'score' })
  servers.shop.on(payEndpoints.GetPayOrderInfo, () => new Promise(() => {}))
  const app = await exchange()
  await app.tap('去结算')
  await eventually(() => expect(servers.sentTo(payEndpoints.GetPayOrderInfo)).toHaveLength(1))
  const again = await exchange()
  await again.sees('您上次提交的订单已经生成，请不要重复下单。')
  expect(newOrders()).toHaveLength(1)
})

it.each([
  ['the line is still dead', { offline: true }],
  ['the shop has not made it yet', { body: JSON.stringify({ Status: 0, Result: [] }) }],
])('looks once more for the order of a lost answer before it makes a dearer one, where %s', async (_, fault) => {
  servers.faults.next(submit, { answerLost: true })
  const app = await openOrder(cereal)
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  servers.faults.next(userInfo.orderList, { ...fault, times: 2 })
  servers.faults.next(checkoutEndpoints.HasUnpaid, { offline: true })
  const again = await openOrder(cereal)
  await again.sees('合计： ¥159.60')
  await again.tap('去结算')
  await again.tap('查看订单')
  await eventually(() => expect(again.screen()).toBe('pages/shop/order/detail'))
  expect(newOrders()).toHaveLength(1)
})

it.each([
  ['have perhaps paid', orderStatus.unpaid, '上一次支付还没有结果。如果您已经付款，请不要重复购买。'],
  ['have paid without hearing of it', orderStatus.toShip, '已经付款成功，请不要重复购买。'],
])('warns of a second payment whoever orders again what they %s', async (_, state, warning) => {
  servers.signIn('patient')
  const order = ordersOf(buyer()).find(({ status }) => status === state)
  usePaymentDoubt(order?.id ?? '').addAttempt()
  const app = await openOrder(order?.lines[0]?.productId)
  await app.sees(warning)
  await app.tap('查看订单')
  await eventually(() => expect(app.screen()).toBe('pages/shop/order/detail'))
})

it('leads to the payment when the buyer comes back from where a message has led them', async () => {
  const app = await openOrder(cereal)
  servers.faults.next(submit, { delayMs: 200 })
  await app.tap('去结算')
  await app.sees('下单中')
  await openPage('/pages/shop/user/address/address')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await goBack()
  await app.isHandedOn()
})

it('tells who leaves too early that their order was made', async () => {
  const app = await openOrder(cereal)
  servers.faults.next(submit, { delayMs: 300 })
  await app.tap('去结算')
  await app.sees('下单中')
  pressBack()
  await app.tap('残忍离开')
  await eventually(() => expect(app.toasts).toContain('订单已经生成，请在我的订单中查看'))
})

it('makes one order for whoever leaves before the answer and orders the same again', async () => {
  const app = await openOrder(points, { productType: 'score' })
  servers.faults.next(submit, { delayMs: 1500 })
  await app.tap('去结算')
  await eventually(() => expect(servers.sentTo(submit)).toHaveLength(1))
  const again = await openOrder(points, { productType: 'score' })
  await again.tap('去结算')
  await again.sees('您上次提交的订单已经生成，请不要重复下单。')
  expect([newOrders().length, servers.sentTo(submit).length]).toEqual([1, 1])
})

it.each([
  ['earlier orders', userInfo.orderList],
  ['product', productDetailEndpoints.GetProDetail],
])('orders nothing for whoever leaves while the shop is asked for their %s', async (_, late) => {
  servers.faults.next(late, { delayMs: 1500 })
  const app = await openOrder(points, { productType: 'score' })
  await app.tap('去结算')
  await app.sees('下单中')
  pressBack()
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  await pause(1600)
  expect([newOrders(), app.toasts]).toEqual([[], []])
})

it('orders nothing for whoever leaves while a lapsed login is renewed', async () => {
  const app = await openOrder(cereal)
  await app.sees('合计： ¥116.60')
  setToken(signToken({ ...(getTokenInfo(getToken()) as object), accessExpire: '2024-03-05 09:00:00' }, new Date()))
  await app.tap('去结算')
  await app.sees('下单中')
  pressBack()
  await app.tap('残忍离开')
  await pause(1000)
  expect(newOrders()).toEqual([])
})

it('shows no more that it counts once the buyer has left', async () => {
  const app = await openOrder(points, { productType: 'score' })
  await app.sees('合计： ¥0.00')
  servers.faults.next(checkoutEndpoints.LoadAddress, { delayMs: 500, times: 9 })
  comeBack()
  await app.tap('去结算')
  await app.sees('加载中')
  pressBack()
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  await pause(700)
  expect(notices.loading).toBeUndefined()
})

it('tells nobody else of an order whose buyer has left', async () => {
  const app = await openOrder(cereal)
  servers.faults.next(submit, { delayMs: 300 })
  await app.tap('去结算')
  await eventually(() => expect(servers.sentTo(submit)).toHaveLength(1))
  servers.signIn('newUser')
  events.emit('refreshIndexPage', {})
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await pause(100)
  expect(app.toasts).toEqual([])
})

it('shows as many 禾点 as it uses', async () => {
  const app = await openOrder(cereal)
  await app.sees('使用')
  await app.type('使用禾点', '9900')
  const field = () => document.querySelector<HTMLInputElement>('input[aria-label="使用禾点"]')?.value
  await eventually(() => expect([field(), app.text().includes('抵扣 ¥33.00')]).toEqual(['3300', true]))
})

it('cancels the order of a lost answer when the buyer has changed their mind', async () => {
  const app = await openOrder(cereal)
  servers.faults.next(submit, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await app.type('选填:填写内容已和卖家协商确认', '请放在门口')
  await app.tap('去结算')
  await app.isHandedOn()
  expect(newOrders().map(({ status, note }) => [status, note])).toEqual([
    [orderStatus.unpaid, '请放在门口'],
    [orderStatus.closed, ''],
  ])
})

it.each(['', '请放在门口'])(
  'orders anew where the order of a lost answer is closed by now, with note "%s"',
  async (note) => {
    const app = await openOrder(cereal)
    servers.faults.next(submit, { answerLost: true })
    await app.tap('去结算')
    await eventually(() => expect(newOrders()).toHaveLength(1))
    newOrders().forEach((order) => closeOrder(order, '超时未支付'))
    await app.type('选填:填写内容已和卖家协商确认', note)
    await app.tap('去结算')
    await app.isHandedOn()
    expect(newOrders()).toMatchObject([{ status: orderStatus.unpaid, note }, { status: orderStatus.closed }])
  },
)

it('orders anew where the order that should be cancelled was paid meanwhile', async () => {
  const app = await openOrder(cereal)
  servers.faults.next(submit, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await app.type('选填:填写内容已和卖家协商确认', '请放在门口')
  servers.faults.next(userInfo.cancelOrder, { offline: true })
  await app.tap('去结算')
  await eventually(() => expect(servers.sentTo(userInfo.cancelOrder)).toHaveLength(1))
  const [paid] = newOrders()
  if (paid) recordPayment(paid, payWays.alipay, paid.total)
  const again = await openOrder(cereal)
  await again.tap('去结算')
  await again.isHandedOn()
  expect(newOrders()).toMatchObject([{ status: orderStatus.unpaid }, { status: orderStatus.toShip }])
})

it('takes no more 禾点 than the buyer has seen', async () => {
  const app = await openOrder(points, { productType: 'score' })
  await app.sees('¥0.00 +300禾点')
  findProduct(servers.world, points)!.points = 2900
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toEqual(['商品有变化，请返回重新选择']))
  expect(newOrders()).toEqual([])
})

it('tells the buyer before they pay that the order costs more than they have seen', async () => {
  const app = await openOrder(cereal)
  await app.sees('合计： ¥116.60')
  findProduct(servers.world, cereal)!.price += 10
  await app.tap('去结算')
  await app.sees('订单原来的金额是¥116.60，现在应付¥126.10。')
})

it('says that points have paid an order only where the shop wants nothing more', async () => {
  const app = await openOrder(points, { productType: 'score' })
  await app.sees('¥0.00 +300禾点')
  const product = findProduct(servers.world, points)
  if (product) product.price = 8
  await app.tap('去结算')
  await app.isHandedOn()
  await app.sees(`¥${formatPrice(newOrders()[0]?.total)}`)
})

function openCartOrder() {
  const line = { id: 5, productId: cereal, skuId: 0, count: 1 }
  cartOf(buyer()).splice(0, Infinity, line)
  const product = findProduct(servers.world, cereal)
  const products = product && [{ ...orderLineFor(buyer(), product, 1), ID: line.id }]
  return openOrder(cereal, { type: 'cart', products })
}

function openFreeOrder() {
  findProduct(servers.world, cereal)!.price = 0
  return openOrder(cereal)
}

it('pays the order of a lost answer that holds all changes, though an earlier try had failed without them', async () => {
  const app = await openCartOrder()
  servers.faults.next(checkoutEndpoints.SubmitCartOrder, { offline: true })
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  await app.type('选填:填写内容已和卖家协商确认', '请放在门口')
  servers.faults.next(checkoutEndpoints.SubmitCartOrder, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await app.tap('去结算')
  await app.isHandedOn()
})

it.each([
  ['another phone has put more into it', () => (cartOf(buyer())[0]!.count = 5)],
  ['it costs more by now', () => (findProduct(servers.world, cereal)!.price += 10)],
])('orders nothing else from the cart than the buyer has seen, though %s', async (_, change) => {
  const app = await openCartOrder()
  await app.sees('-¥10.00')
  change()
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toEqual(['购物车里的商品有变化，请返回重新结算']))
  expect(newOrders()).toEqual([])
})

it.each([
  ['into which the cart has gone', openCartOrder, checkoutEndpoints.SubmitCartOrder, orderStatus.unpaid],
  ['that costs nothing, and so is paid', openFreeOrder, checkoutEndpoints.SubmitOrder, orderStatus.toShip],
])('keeps the order of a lost answer %s', async (_, open, endpoint, status) => {
  const app = await open()
  servers.faults.next(endpoint, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(newOrders()).toHaveLength(1))
  await app.type('选填:填写内容已和卖家协商确认', '请放在门口')
  await app.tap('去结算')
  await app.sees('您刚才提交的订单已经生成，之后的修改没有包含在内。')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe('pages/shop/order/detail'))
  expect(newOrders()).toMatchObject([{ status, note: '' }])
})

it.each([
  [9999, '这个拼单已完成,请重新拼单', '确定', 'pages/index/index/index'],
  [8888, '这个拼单已过期,请重新拼单', '确定', 'pages/index/index/index'],
  [8888, '这个拼单已过期,请重新拼单', '取消', 'pages/shop/shop-create-order/shop-create-order'],
])('tells of a group refused with %d: %s, and goes by "%s" to %s', async (code, text, answer, screen) => {
  const app = await openOrder(cereal, { productType: 'group' })
  servers.faults.next(groupActivityEndpoints.CreateGroupOrder, { code })
  await app.tap('去结算')
  await app.sees(text)
  await app.tap(answer)
  await eventually(() => expect([app.screen(), app.text().includes(text)]).toEqual([screen, false]))
})

it.each([
  [12.16, '36.48'],
  ['12.00', '36'],
])('asks for the freight of three pieces at %s as a plain number', async (CurrentCash, sum) => {
  servers.signIn('patient')
  const swabs = findProduct(servers.world, 154) ?? expect.fail('no swabs')
  const line = { ...orderLineFor(buyer(), swabs, 3), CurrentCash }
  await openOrder(154, { products: [line] })
  await eventually(() =>
    expect(servers.sentTo(checkoutEndpoints.GetFareTempAmount)).toContainEqual(
      expect.objectContaining({ pIdsAndPrice: `154,${sum};` }),
    ),
  )
})

it('says which amount is missing, and asks for it again when the buyer wants it or comes back', async () => {
  servers.faults.next(checkoutEndpoints.GetFareTempAmount, { status: 500 })
  servers.faults.next(checkoutEndpoints.UnUseCoupons, { status: 500, times: 4 })
  const app = await openOrder(cereal)
  await app.sees('部分金额未能加载，重试')
  await app.tap('部分金额未能加载，重试')
  await eventually(() => expect(app.text().match(/加载失败/g)).toHaveLength(1))
  await app.tap('重试')
  await eventually(() => expect(servers.sentTo(checkoutEndpoints.UnUseCoupons)).toHaveLength(4))
  expect(app.text()).not.toContain('不使用') // the sheet of the coupons stays closed
  await openPage('/pages/shop/user/address/address')
  await goBack()
  await app.sees('-¥10.00')
  expect(app.text()).not.toContain('加载失败')
})

it('shows what the order costs now, once the shop has refused a coupon that is gone, or the buyer comes back', async () => {
  const app = await openOrder(cereal)
  await app.sees('-¥10.00')
  await app.tap('使用禾点')
  await app.sees('合计： ¥149.60')
  const [piece] = piecesOf(buyer()).filter((one) => isUsable(one))
  const spent = piecesOf(buyer()).filter(({ coupon }) => coupon === piece?.coupon)
  for (const one of spent) one.orderId = 'another'
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toContain('该优惠券已不能使用'))
  await app.sees('合计： ¥159.60')
  for (const one of spent) one.orderId = ''
  await openPage('/pages/shop/user/address/address')
  await goBack()
  await app.sees('合计： ¥149.60')
  await app.tap('去结算')
  await app.isHandedOn()
  await app.sees('¥149.60')
})

it('shows what the order costs without a coupon that is gone, though an earlier try has got no answer', async () => {
  const app = await openOrder(cereal)
  await app.sees('-¥10.00')
  servers.faults.next(submit, { offline: true })
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toHaveLength(1))
  for (const piece of piecesOf(buyer())) piece.orderId ||= 'another'
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toContain('该优惠券已不能使用'))
  await app.sees('-¥0.00')
  await app.tap('去结算')
  await app.isHandedOn()
})

it('gives no 禾点 for an exchange that have been spent elsewhere meanwhile', async () => {
  const app = await openOrder(strips)
  await app.tap('禾点换购血糖试条')
  await app.sees(`共${pointsOf(buyer()) - 2500}禾点`)
  movePoints(buyer(), '禾点兑换商品', -3000)
  comeBack()
  await app.sees(`共${pointsOf(buyer())}禾点`)
  await app.tap('去结算')
  await app.isHandedOn()
  expect(servers.sentTo(submit)).toMatchObject([{ isExchange: 0, payScore: 0 }])
})

it('sends no add-on that picking up hides', async () => {
  const app = await openOrder(strips)
  await app.tap('一次性采血针 100支')
  await app.tap('去结算')
  await app.isHandedOn()
  expect(servers.sentTo(submit)).toMatchObject([{ proCollIds: '5401' }])

  const picked = await openOrder(meter)
  await picked.sees('确定自提？')
  await picked.tap('确定')
  await picked.sees('自提取货点')
  await picked.tap('去结算')
  await picked.isHandedOn()
  expect(servers.sentTo(submit).at(-1)).toMatchObject({ proCollIds: '', deliverType: 1, addressId: 0 })
})

it('offers no add-on to a group buy, whose order has no room for it', async () => {
  const app = await openOrder(strips, { productType: 'group' })
  await app.sees('快递收货地址')
  await app.sees('配送方式')
  expect(app.text()).not.toContain('为您推荐专享优惠商品')
})

it('is not picked up where the shop does not hand it out any more', async () => {
  const app = await openOrder(meter)
  await app.tap('确定')
  await app.sees('自提取货点')
  servers.shop.on(checkoutEndpoints.GetDeliveryScopeListV2, () => [])
  comeBack()
  await app.tap('去结算')
  await eventually(() => expect(app.toasts).toEqual(['请选择配送方式']))
  await app.tap('快递配送')
  await app.sees('快递收货地址')
  await app.tap('去结算')
  await app.isHandedOn()
  expect(servers.sentTo(submit)).toMatchObject([{ deliverType: 0, addressId: addressesOf(buyer())[0]?.ID }])
})

it('sends each order where its buyer wanted, though a notice had led from one to the next', async () => {
  const [own, other] = addressesOf(buyer())
  const app = await openOrder(cereal)
  await app.sees(own?.Address ?? '')
  const line = orderLineFor(buyer(), findProduct(servers.world, strips)!, 1)
  await openPage('/pages/shop/shop-create-order/shop-create-order', { type: 'detail', products: [line] })
  await app.sees(own?.Address ?? '')
  await app.tap('138****0002')
  await app.tap(`${other?.Province}${other?.City}${other?.District}${other?.Address}`)
  await app.sees(other?.Address ?? '')
  await goBack()
  await app.sees(own?.Address ?? '')
  await app.tap('去结算')
  await app.isHandedOn()
  expect(servers.sentTo(submit)).toMatchObject([{ addressId: own?.ID }])
})

it('takes the coupon that fits the freight to a changed address, and no other', async () => {
  const [, other] = addressesOf(buyer())
  Object.assign(other!, placeOf(...regionIds('新疆维吾尔自治区', '乌鲁木齐市')!))
  const app = await openOrder(nuts)
  await app.sees('合计： ¥59.55') // 84.55 and 8, less 3,300 禾点
  await app.tap('138****0002')
  await app.tap(`${other?.Province}${other?.City}${other?.District}${other?.Address}`)
  await app.sees('合计： ¥61.55') // 84.55 and 20: from 99 on the coupon takes off 10
  await app.tap('138****0002')
  await app.tap('默认')
  await app.sees('合计： ¥59.55')
  await app.tap('去结算')
  await app.isHandedOn()
  expect(newOrders()).toMatchObject([{ total: 59.55 }])
})

it('goes where its buyer wanted, though their login has lapsed meanwhile', async () => {
  const [own, other] = addressesOf(buyer())
  const app = await openOrder(cereal)
  await app.sees(own?.Address ?? '')
  await app.tap('138****0002')
  await app.tap(`${other?.Province}${other?.City}${other?.District}${other?.Address}`)
  await app.sees(other?.Address ?? '')
  events.emit('LoginOut', {})
  events.emit('refreshIndexPage', {})
  comeBack()
  await app.sees('-¥10.00')
  await app.tap('去结算')
  await app.isHandedOn()
  expect(servers.sentTo(submit)).toMatchObject([{ addressId: other?.ID }])
})

describe('an address that is deleted', () => {
  it('is no address of the order any more, also where the others cannot be loaded', async () => {
    const app = await openOrder(cereal)
    const [own] = addressesOf(buyer())
    await app.tap('138****0002')
    await app.tap(`编辑 ${own?.Address}`)
    servers.faults.next(checkoutEndpoints.LoadAddress, { status: 500, times: 20 })
    await app.tap('删除地址')
    await app.tap('确定')
    await eventually(() => expect(app.screen()).toBe('pages/shop/user/address/address'))
    await goBack()
    await app.sees('请选择收货地址')
    await app.tap('去结算')
    await eventually(() => expect(app.toasts.at(-1)).toBe('请选择收货地址'))
  })

  it('gives way to no other one by itself, but to the one that the buyer chooses', async () => {
    const app = await openOrder(meter)
    await app.tap('取消')
    const [own, other] = addressesOf(buyer())
    await app.sees(own?.Address ?? '')
    addressesOf(buyer()).shift() // on another phone
    comeBack()
    await app.sees('请选择收货地址')
    comeBack()
    await eventually(() => expect(servers.sentTo(checkoutEndpoints.LoadAddress)).toHaveLength(3))
    await app.tap('自提')
    await app.tap('确定')
    await app.sees('自提取货点')
    await app.tap('快递配送')
    await app.sees(other?.Address ?? '')
  })
})

it('sends a pre-sale product on its day, and at once when that has passed', async () => {
  const app = await openOrder(preSale)
  await app.sees('该商品为预售商品')
  await app.tap('确定')
  await app.tap('去结算')
  await app.isHandedOn()
  const product = findProduct(servers.world, preSale)
  if (product) product.latestDelivery = '2020-01-01 00:00:00'
  const late = await openOrder(preSale)
  await late.tap('继续购买') // the first one is still unpaid
  await late.tap('去结算')
  await late.isHandedOn()
  const day = expect.stringMatching(/^\d{4}-\d\d-\d\d$/) as string
  expect(servers.sentTo(submit)).toMatchObject([{ deliveryTime: day }, { deliveryTime: '' }])
})
