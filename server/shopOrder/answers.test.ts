/*
 * Runs purchases through the same endpoints that the app calls, against local servers with a clock
 * that the tests set. Between them the tests follow an order from cart or product page through
 * payment, and through closing when nobody pays, and compare bills and 禾点 before and after. The
 * last one checks the order list and its tabs against the sample orders. Two helpers shared by the
 * tests build the payment request and play the part of the payment app.
 */
import { expect, it } from 'vitest'
import { checkoutEndpoints } from '@/api/checkout'
import { cartEndpoints } from '@/api/shopCart'
import { orderStatus } from '@/api/shopOrder'
import { payEndpoints } from '@/api/shopPay'
import { userInfo } from '@/api/userInfo'
import { getShop, postShop } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'
import { payingCostsLess } from '../checkout/scenarios'
import { findProduct } from '../product/catalogue'
import { ordersOf } from './data'

/**
 * The servers ask for the time through a function, so assigning `now` moves their clock at once.
 * The variable is shared by all tests here, so a test that depends on the hour sets it first.
 */
let now = new Date('2024-03-05T10:00:00')
const servers = useLocalServers({ now: () => now })

const options = {
  addressType: 0,
  postScript: '',
  couponRecordId: 0,
  payScore: 0,
  platform: 'APP',
  deliverType: 0,
  isExchange: 0,
  deliveryTime: '',
  deliveryScopeId: 0,
} as const
const payment = (orderId: string) => ({ orderId, isPayAnother: 0, platform: 'APP支付' }) as const
const pay = async (orderText: string) => {
  // `\w+` stops at the "&" before the next parameter. Without a match `tradeNumber` is undefined,
  // and JSON.stringify leaves it out of the body.
  const tradeNumber = /out_trade_no=(\w+)/.exec(orderText)?.[1]
  await fetch('/local/payment', { method: 'POST', body: JSON.stringify({ tradeNumber }) })
}

it('sells the cart at its own prices, takes coupon and points once, and wants to be paid once', async () => {
  servers.signIn('patient')
  const [address] = await postShop(userInfo.addressList)
  const cartIds = (await postShop(cartEndpoints.GetCartList)).map(({ ID }) => ID).join()
  const question = { type: 2, proId: 0, cartIds, buyAmount: 0, skuId: 0, combinaId: 0 } as const
  const coupons = await postShop(checkoutEndpoints.UnUseCoupons, {
    proIds: '',
    orderAllCash: 0,
    buyNum: '',
    type: 'cart',
    cartIds,
  })
  // `ID` is the user's own piece and `CouponId` the coupon it was made from; the order below
  // spends the piece, so it sends `ID`.
  const coupon = coupons.find(({ IsCanUse }) => IsCanUse)
  if (!address || !coupon) throw new Error('no address or no coupon')
  const { AllUserScore: points } = await postShop(checkoutEndpoints.GetUserUsableScore, {
    ...question,
    couponId: coupon.CouponId,
    couponRecordId: coupon.ID,
  })

  const orderId = await postShop(checkoutEndpoints.SubmitCartOrder, {
    ...options,
    cartIds,
    addressId: address.ID,
    couponRecordId: coupon.ID,
    payScore: 1000,
  })
  const { order, orderList } = await postShop(userInfo.orderDetail, { orderId })
  // Money arrives as text, and `CurrentCoin` is the price of one piece, hence the conversion and
  // the factor `Num`.
  const goods = orderList.reduce((sum, { CurrentCoin, Num }) => sum + Number(CurrentCoin) * Num, 0)
  const { FreightCoin, OrderDiscount, DiscountAmount, IntegralDiscount, TotalCoin } = order[0]
  // The 10 is what the 1000 禾点 are worth in yuan. `toBeCloseTo` allows for the rounding of binary
  // fractions in the sum.
  expect(Number(TotalCoin)).toBeCloseTo(
    goods + Number(FreightCoin) - Number(OrderDiscount) - Number(DiscountAmount) - 10,
  )
  // The 禾点 are gone as soon as the order is made, before any payment.
  expect([Number(IntegralDiscount), await postShop(payEndpoints.GetUserAllScore)]).toEqual([10, points - 1000])
  expect(await postShop(cartEndpoints.GetCartList)).toEqual([])
  // The second try names no coupon and no 禾点, so neither can be the reason for the refusal: the
  // cart entries are used up.
  await expect(
    postShop(checkoutEndpoints.SubmitCartOrder, { ...options, cartIds, addressId: address.ID }),
  ).rejects.toMatchObject({ kind: 'refused' })

  await pay(await postShop(payEndpoints.AlipayTradeAppPay, payment(orderId)))
  // The new order is at index 0 because `addOrder` puts it in front.
  expect(ordersOf(servers.world.users.sample('patient'))[0]).toMatchObject({ status: orderStatus.toShip, isPaid: true })
  await expect(postShop(payEndpoints.WeChatLoad, payment(orderId))).rejects.toMatchObject({
    code: 1004,
    text: '订单已支付',
  })
  await expect(postShop(payEndpoints.GetPayOrderInfo, { orderId })).rejects.toMatchObject({ code: 1001 })
})

it('writes a bill that adds up to what was paid, with an add-on and less by a campaign', async () => {
  servers.signIn('patient')
  payingCostsLess(servers)
  const [address] = await postShop(userInfo.addressList)
  const orderId = await postShop(checkoutEndpoints.SubmitOrder, {
    ...options,
    addressId: address?.ID ?? 0,
    payScore: 500,
    proId: 74,
    buyAmount: 1,
    exchangeType: 1,
    combinaId: 0,
    skuId: findProduct(servers.world, 74)?.variants[0]?.id ?? 0,
    property: '',
    sellAttrIds: '',
    proCollIds: '5401',
  })
  await pay(await postShop(payEndpoints.AlipayTradeAppPay, payment(orderId)))
  // Strips and lancets share one sum, 64.6 + 9.9 = 74.5. No coupon is used, so `DiscountAmount`
  // shows the campaign's part alone.
  const [bill] = (await postShop(userInfo.orderDetail, { orderId })).order
  // 64.6 for the strips, 9.9 for the lancets and 8 for freight, less 5 for 禾点, make 77.5. The campaign takes a tenth of
  // that off.
  expect([
    bill.ProductTotalAmount,
    bill.FreightCoin,
    bill.DiscountAmount,
    bill.IntegralDiscount,
    bill.TotalCoin,
  ]).toEqual(['74.5', '8', '7.75', '5', '69.75'])
})

it('closes an order that was not paid in time and gives everything back', async () => {
  now = new Date('2024-03-05T10:00:00')
  servers.signIn('patient')
  const [address] = await postShop(userInfo.addressList)
  // A function, since the same question is asked before the order and after its closing.
  const exchange = () => getShop(checkoutEndpoints.GetProductExchange, { proIds: '74' })
  const offered = await exchange()
  const points = await postShop(payEndpoints.GetUserAllScore)
  const orderId = await postShop(checkoutEndpoints.SubmitOrder, {
    ...options,
    addressId: address?.ID ?? 0,
    payScore: 500,
    isExchange: 1,
    proId: 74,
    buyAmount: 2,
    exchangeType: 1,
    combinaId: 0,
    skuId: findProduct(servers.world, 74)?.variants[0]?.id ?? 0,
    property: '',
    sellAttrIds: '',
    proCollIds: '',
  })
  expect(await getShop(checkoutEndpoints.HasUnpaid, { productId: '74' })).toBe(true)
  // 500 pay a part of the price, and 2500 are the cost of the exchange asked for with
  // `isExchange`.
  expect(await postShop(payEndpoints.GetUserAllScore)).toBe(points - 500 - 2500)
  // Exactly 30 minutes later is already too late, since `settle` compares with >=. No timer closes
  // the order; reading it does. So the detail has to be requested before the 禾点 are counted, or
  // the 3000 would not be back yet.
  now = new Date('2024-03-05T10:30:00')
  const { order } = await postShop(userInfo.orderDetail, { orderId })
  expect([order[0].Status, await postShop(payEndpoints.GetUserAllScore)]).toEqual([orderStatus.closed, points])
  expect(await exchange()).toEqual(offered)
})

it('knows an order in every state, and shows a page of those of a tab', async () => {
  servers.signIn('patient')
  const all = await postShop(userInfo.orderList, { st: '', page: 1 })
  // The first page holds ten orders, so the samples need one of every status among their latest
  // ten.
  expect(new Set(all.map(({ Status }) => Status))).toEqual(new Set(Object.values(orderStatus)))
  // The filter comes as text or as a number, and both must work.
  for (const [st, Status] of [
    ['-1', orderStatus.unpaid],
    [6, orderStatus.groupOpen],
    [1, orderStatus.toShip],
    [2, orderStatus.shipped],
  ] as const) {
    // An empty page fails too, because an empty set does not equal a set of one status.
    const shown = await postShop(userInfo.orderList, { st, page: 1 })
    expect(new Set(shown.map((order) => order.Status))).toEqual(new Set([Status]))
  }
})
