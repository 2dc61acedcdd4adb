/*
 * Drives the cart page, and the order and payment pages behind it, through taps and visible text,
 * while the shop's servers can be read and changed directly. Tests prepare the buyer's cart, the
 * products or a fault such as a late or lost answer, and then open the app. They compare what the
 * buyer sees with what the servers hold or were sent. Many depend on order: a fault must be set
 * before the request that it is meant for, and pauses outlast the delays so that late answers have
 * come in.
 */
import { expect, it } from 'vitest'
import { checkoutEndpoints } from '@/api/checkout'
import { formatPrice } from '@/api/priceUtil'
import { cartEndpoints, type FullReduction } from '@/api/shopCart'
import { userInfo } from '@/api/userInfo'
import { goBack, openPage, pressBack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { topScreen } from '@/platform/screens'
import { findProduct } from '../../../../server/product/catalogue'
import { growthOf } from '../../../../server/product/grades'
import { cartOf } from '../../../../server/shopCart/data'
import { ordersOf } from '../../../../server/shopOrder/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { comeBack } from '../../../../testing/wakeAt'

/**
 * Opened with a leading slash; `app.screen()` gives the route without it, so the expectations
 * spell it out.
 */
const cart = '/pages/shop/shop-cart/shop-cart'
/**
 * A function, so that each call looks the buyer up in the present `servers.world`.
 */
const buyer = () => servers.world.users.sample('patient')
const countsSent = () => servers.sentTo(cartEndpoints.UpdateCart.path)

const keepOne = (productId: number, count: number) => fill([productId, count])
/**
 * Lines get the ids 1, 2, 3 by their place, and the first variant of the product, or 0 if it has
 * none.
 */
function fill(...products: readonly (readonly [productId: number, count: number])[]) {
  const lines = products.map(([productId, count], index) => {
    const [variant] = findProduct(servers.world, productId)?.variants ?? []
    return { id: index + 1, productId, skuId: variant?.id ?? 0, count }
  })
  // Replaces the contents and keeps the array, so the servers see the new lines in the list that
  // they already hold.
  cartOf(buyer()).splice(0, Infinity, ...lines)
}

// The buyer pays 95 % as a member, and has more than 3,000 禾点 and coupons of 10 from 99 and 20 from 199.
it.each([
  // 84.55; in the order 8 for the freight and 3,300 禾点
  ['one piece', [[304, 1]], '84.55', '59.55'],
  // 3 × 34.20 less 15 %; in the order the coupon of 10 and the 禾点
  ['a quantity discount', [[305, 3]], '87.21', '44.21'],
  // 5 × 37.91 less 28.43, 3 × 56.05 with one at half its price, and 159.60: 460.84 less 50; in the order less 20 and 33, too
  [
    'every discount at once',
    [
      [306, 5],
      [503, 3],
      [41, 1],
    ],
    '410.84',
    '357.84',
  ],
] as const)('charges for %s what cart and order have shown', async (_, products, inCart, inOrder) => {
  // The 禾点 take off 33 each time: 84.55 + 8 − 33 = 59.55, 87.21 − 10 − 33 = 44.21, and 410.84 − 20
  // − 33 = 357.84.
  fill(...products)
  const app = await openApp(cart, { as: 'patient' })
  await app.sees(`¥${inCart}`)
  // The button counts pieces and not lines: 5 + 3 + 1 gives 9 in the last case.
  await app.tap(`结算(${products.reduce((sum, [, count]) => sum + count, 0)})`)
  await app.sees(`¥${inOrder}`)
  await app.tap('去结算')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay/shop-pay'))
  await app.sees(`¥${inOrder}`)
  // The stored total has to match as well, or the buyer would be charged something other than the
  // pages have shown.
  expect(ordersOf(buyer())[0]?.total).toBe(Number(inOrder))
})

it('shows its lines as soon as they are there, and what is taken off later', async () => {
  fill([306, 3])
  servers.faults.next(checkoutEndpoints.GetOrderLimitDiscountCart, { delayMs: 500 })
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('五谷杂粮米')
  // Looked at without waiting, while the answer about the discount is still held back by its 500
  // ms.
  expect(app.text()).not.toContain('满足3件')
  await app.sees('满足3件打8.5折优惠')
  await app.sees('【满减】')
})

it('takes off what belongs to the ticked goods, though the answer for others comes later', async () => {
  fill([304, 1], [502, 1], [41, 1])
  const app = await openApp(cart, { as: 'patient' })
  // The goods cost 84.55 + 159.60 + 159.60 = 403.75, of which 50 are taken off.
  await app.sees('合计： ¥353.75')
  const untick = (place: number) =>
    document.querySelectorAll<HTMLElement>('.cart-item__row .van-checkbox').item(place).click()
  servers.faults.next(cartEndpoints.GetOrderDiscountDetails, { delayMs: 400 })
  untick(0)
  const asked = () => servers.sentTo(cartEndpoints.GetOrderDiscountDetails).at(-1)
  // Waits until the delayed question for 319.20 is on its way; only then does the next untick make
  // its answer outdated.
  await eventually(() => expect(asked()).toEqual({ cartPrice: 319.2 })) // of which 20 are taken off
  untick(1)
  await app.sees('合计： ¥159.60')
  // Longer than the delay of 400 ms, so the answer for 319.20 is in. If its 20 were applied to the
  // new sum, the total would fall to 139.60.
  await pause(500)
  await app.sees('合计： ¥159.60')
  expect(asked()).toEqual({ cartPrice: 159.6 })
})

it('charges for each piece what it costs at the number that is bought', async () => {
  growthOf(buyer()).value = 0 // a member pays the same for any number
  fill([74, 3])
  const app = await openApp(cart, { as: 'patient' })
  // Three cost 61.20 each, two cost 68.00 each. Had the cart kept the price for three, two would
  // come to 122.40 instead of 136.00.
  await app.sees('合计： ¥183.60')
  await app.tap('减1')
  await app.tap('结算(2)')
  await app.sees('商品总额： ¥136.00')
  await app.tap('去结算')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-pay/shop-pay'))
  await app.sees(`¥${formatPrice(ordersOf(buyer())[0]?.total)}`)
})

it.each(['comes back', 'starts the app anew'])('tells who %s that their cart has become an order', async (way) => {
  keepOne(304, 1)
  let app = await openApp(cart, { as: 'patient' })
  await app.tap('结算(1)')
  // The shop carries out the order and only its answer is lost, which is why the cart becomes
  // empty on the server.
  servers.faults.next(checkoutEndpoints.SubmitCartOrder, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(cartOf(buyer())).toEqual([]))
  if (way === 'comes back') pressBack()
  else app = await openApp(cart, { as: 'patient' })
  await app.sees('您上次提交的订单已经生成，请不要重复下单。')
  await app.tap('查看订单')
  await eventually(() =>
    expect(topScreen()).toMatchObject({
      route: 'pages/shop/order/detail',
      query: { orderid: ordersOf(buyer())[0]?.id },
    }),
  )
  await goBack()
  await app.sees('购物车空空如也')
  // Time for a second message to appear, if the order were wrongly told of again.
  await pause(100)
  expect(app.text()).not.toContain('您上次提交的订单')
})

it('tells of the order also who has left the cart before it was found', async () => {
  keepOne(304, 1)
  const app = await openApp(cart, { as: 'patient' })
  await app.tap('结算(1)')
  servers.faults.next(checkoutEndpoints.SubmitCartOrder, { answerLost: true })
  await app.tap('去结算')
  await eventually(() => expect(cartOf(buyer())).toEqual([]))
  // Counted before going back, so that the wait below sees the one new search for the order and
  // not an earlier one.
  const looks = servers.sentTo(userInfo.orderList).length
  servers.faults.next(userInfo.orderList, { delayMs: 300 })
  pressBack()
  await eventually(() => expect(servers.sentTo(userInfo.orderList)).toHaveLength(looks + 1))
  await goBack()
  // The search takes 300 ms, so it ends while the cart is closed; the cart opened next must still
  // tell of the order.
  await pause(400)
  await openPage(cart)
  await app.sees('您上次提交的订单已经生成，请不要重复下单。')
})

it('sends quick taps as one count, and opens the order only after the shop has it', async () => {
  keepOne(502, 1)
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('结算(1)')
  await app.tap('加1')
  await app.tap('加1')
  await app.sees('结算(3)')
  await app.tap('结算(3)')
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-create-order/shop-create-order'))
  // One request with the final count, rather than one for 2 and another for 3.
  expect(countsSent()).toEqual([{ pid: 502, proAttrId: 0, buyNum: 3 }])
  expect(JSON.parse(topScreen()?.query.products ?? '')).toMatchObject([{ ID: 1, ProId: 502, BuyNum: 3, checked: true }])
})

it('knows of offers that have begun or ended when the buyer comes back, though their lines are the same', async () => {
  fill([305, 3])
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('合计： ¥87.21')
  const product = findProduct(servers.world, 305)
  // Without its 15 % the three pieces cost 102.60 instead of 87.21; the offer then takes off 30,
  // which leaves 72.60.
  if (product) product.discount = undefined
  const offer = { AmountSatisfied: 100, DiscountValue: 30, Balance: 0 }
  // The handler returns the same object each time, so setting `DiscountValue` to 0 later changes
  // the next answer.
  servers.shop.on(cartEndpoints.GetOrderDiscountDetails, () => offer as FullReduction)
  comeBack()
  await app.sees('合计： ¥72.60')
  offer.DiscountValue = 0
  comeBack()
  await app.sees('合计： ¥102.60')
})

it('goes back to the count that the shop has accepted, which is the most from then on', async () => {
  keepOne(502, 2)
  const product = findProduct(servers.world, 502)
  if (product) product.stock = 2
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('结算(2)')
  await app.tap('加1')
  await eventually(() => expect(app.toasts).toContain('超出单笔限定数量范围'))
  await app.sees('结算(2)')
  await app.tap('加1')
  expect(countsSent()).toHaveLength(1)
  // Shows that the tap before was ignored: had it raised the count to 3, this one would lead back
  // to the stored 2, and there would be nothing to send.
  await app.tap('减1')
  await eventually(() => expect(countsSent()).toHaveLength(2))
})

it.each([
  ['refuses', { code: 500, tips: '超出单笔限定数量范围' }, 1],
  ['has not heard of', { offline: true }, 3],
] as const)('orders nothing while the shop %s a count', async (_, fault, count) => {
  keepOne(502, 1)
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('结算(1)')
  servers.faults.next(cartEndpoints.UpdateCart, fault)
  await app.tap('加1')
  await app.tap('加1')
  await app.tap('结算(3)')
  // Two more pieces and an attempt to order give a single message, since they fail as one request.
  await eventually(() => expect(app.toasts).toHaveLength(1))
  expect(app.screen()).toBe('pages/shop/shop-cart/shop-cart')
  // After a refusal the count is back at the shop's 1; after a lost connection the wanted 3 stays
  // and is sent with this second attempt.
  await app.tap(`结算(${count})`)
  await eventually(() => expect(app.screen()).toBe('pages/shop/shop-create-order/shop-create-order'))
  expect(cartOf(buyer())).toMatchObject([{ count }])
})

it('keeps a count that was changed while the cart was loading again', async () => {
  keepOne(502, 1)
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('结算(1)')
  await openPage('/pages/shop/user/address/address')
  servers.faults.next(cartEndpoints.GetCartList, { delayMs: 600 })
  await goBack()
  // The second request is the delayed one. The count must change after it has left, so that its
  // answer lacks the change and a third request is needed.
  await eventually(() => expect(servers.sentTo(cartEndpoints.GetCartList)).toHaveLength(2))
  await app.tap('加1')
  await eventually(() => expect(servers.sentTo(cartEndpoints.GetCartList)).toHaveLength(3))
  await app.sees('结算(2)')
})

it('ticks all again when the buyer comes back, but for what they leave out while it loads, and never otherwise', async () => {
  fill([502, 1], [304, 1])
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('结算(2)')
  servers.faults.next(cartEndpoints.GetCartList, { delayMs: 400 })
  comeBack()
  document.querySelector<HTMLElement>('.cart-item__row .van-checkbox')?.click()
  await app.sees('结算(1)')
  // By now the answer delayed by 400 ms has replaced the lines, and the untick has to survive
  // that.
  await pause(700)
  await app.sees('结算(1)')
  await app.tap('加1')
  await eventually(() => expect(servers.sentTo(cartEndpoints.GetCartList)).toHaveLength(3))
  await pause(100)
  // The line left out has 2 pieces and the ticked one 1. Loading after a changed count keeps the
  // choice; coming back clears it, which gives 3.
  await app.sees('结算(1)')
  comeBack()
  await app.sees('结算(3)')
})

it('sells nothing for ¥0.00 of which the shop has not said the price', async () => {
  // The row has no `CurrentCash`, so its line is disabled and cannot be ticked.
  const row = { ID: 1, ProId: 502, ProTitle: '乳清蛋白粉', BuyNum: 1, OnSale: 1, IsLimitDiscount: 0 }
  servers.faults.next(cartEndpoints.GetCartList, { body: JSON.stringify({ Status: 0, Result: [row] }) })
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('¥--')
  await app.sees('结算(0)')
})

it('leaves out what is not sold any more', async () => {
  // No `fill` here: the cart is the one that the sample buyer starts with, and 2 pieces remain in
  // it without this product.
  const product = findProduct(servers.world, 306)
  if (product) product.isOnSale = false
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('商品失效,请重新选择!')
  await app.sees('结算(2)')
  await app.tap('全选')
  await app.sees('结算(2)')
})

it('keeps no deleted product that was loaded again on the way', async () => {
  fill([502, 1], [41, 1])
  const app = await openApp(cart, { as: 'patient' })
  await app.sees('结算(2)')
  servers.faults.next(cartEndpoints.DeleteCart, { delayMs: 500 })
  await app.tap(`删除 ${findProduct(servers.world, 502)?.title}`)
  await app.tap('确定')
  // Leaving and returning loads the cart while the deletion is pending, so the answer may still
  // hold the product. `drop` therefore searches by ID and not by object.
  await openPage('/pages/shop/user/address/address')
  await goBack()
  await eventually(() => expect(cartOf(buyer())).toHaveLength(1))
  await app.sees('结算(1)')
})

it('deletes a product once, after a question', async () => {
  keepOne(502, 1)
  const app = await openApp(cart, { as: 'patient' })
  await app.tap(`删除 ${findProduct(servers.world, 502)?.title}`)
  await app.sees('确定从购物车删除此商品？')
  await app.tap('确定')
  await app.sees('购物车空空如也,快去购物吧~')
  expect(cartOf(buyer())).toEqual([])
})
