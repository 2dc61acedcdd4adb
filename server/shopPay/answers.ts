/*
 * Answers the app's payment requests, from the amount due to the recorded payment. For Alipay and
 * WeChat, `askFor` stores what is asked under a new trade number, the app gets that number within
 * the provider's data, and `/local/payment` looks it up and records the payment. Balance payments
 * are recorded at once, while a corporate transfer only marks the order. Checks rely on `refuse`
 * not returning, so they stand before any change.
 */
import { type PayCampaign } from '@/api/checkout'
import { payEndpoints } from '@/api/shopPay'
import { orderStatus } from '@/api/shopOrder'
import { campaignsOf } from '../checkout/campaigns'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { yuan } from '../product/products'
import { couponRecord } from '../shopCoupon/records'
import { findOrder, recordPayment } from '../shopOrder/data'
import { closeMinutes, type Order, payWays } from '../shopOrder/order'
import { readTime } from '../world/times'
import type { User } from '../world/users'
import { type AskedPayment, askedPaymentsOf, balanceOf, transfersOf } from './data'

/** The shop's side of a payment, and the two services that take the money. */
export default function shopPay({ shop, app, world }: LocalServers) {
  const find = (orderId: string): Order => findOrder(world, orderId) ?? refuse(refusalCode.refused, '订单不存在')

  /** The order, if it can still be paid. */
  function payable(orderId: string): Order {
    const order = find(orderId)
    if (order.isPaid) refuse(1004, '订单已支付')
    if (order.status !== orderStatus.unpaid) refuse(refusalCode.refused, '订单已取消，不能支付')
    return order
  }

  // Both ends of the campaign count as running.
  const isRunning = ({ StartTime, EndTime }: PayCampaign) =>
    world.now() >= readTime(StartTime) && world.now() <= readTime(EndTime)
  /** What is really paid: less on the days of a campaign. */
  function dueOf({ total }: Order, isFriend: boolean): number {
    // A `Discount` of 95 turns 200 into 190. Friends who pay have a campaign of their own; with
    // none running, the full total is due.
    const campaign = campaignsOf(world)[isFriend ? 'friendPay' : 'pay']
    // Rounded as the app rounds it, so that both come to the same cent.
    return campaign && isRunning(campaign) ? Number((total * (campaign.Discount / 100)).toFixed(2)) : total
  }

  // Fixes the amount at the moment of asking, so a campaign that ends before the money comes no
  // longer changes it. The order itself stays untouched here.
  function askFor(orderId: string, way: AskedPayment['way'], isFriend = false): string {
    const order = payable(orderId)
    const tradeNumber = `T${world.nextId()}`
    askedPaymentsOf(world).set(tradeNumber, { order, way, yuan: dueOf(order, isFriend) })
    return tradeNumber
  }
  // The trade number travels as `prepayid`, which lets the later payment be matched to its order.
  // The timestamp is in whole seconds.
  const wechatOrder = (prepayid: string) => ({
    appid: 'wx0000000000000000',
    partnerid: '1900000000',
    prepayid,
    package: `prepay_id=${prepayid}`,
    nonceStr: `n${prepayid}`,
    timeStamp: String(Math.floor(world.now().getTime() / 1000)),
    paySign: 'local',
  })

  // Repeats the checks of `payable` because a paid order gets code 1001 here instead of 1004. The
  // answer is the total before any campaign.
  shop.on(payEndpoints.GetPayOrderInfo, ({ orderId }) => {
    const order = find(orderId)
    if (order.isPaid) refuse(1001, '订单已支付')
    if (order.status !== orderStatus.unpaid) refuse(refusalCode.refused, '订单已取消，不能支付')
    return order.total
  })
  shop.on(payEndpoints.GetOrderCloseTime, () => closeMinutes)
  shop.on(payEndpoints.GetPaymentInfo, (_, user) => ({ balance: balanceOf(user).yuan }))
  shop.on(payEndpoints.GetOrderPayStatus, ({ orderId }) => {
    if (!find(orderId).isPaid) refuse(refusalCode.refused, '订单未支付')
  })

  // The text comes with HTML entities, as the shop's pages write it.
  shop.on(payEndpoints.AlipayTradeAppPay, ({ orderId }) =>
    `app_id=2021000000000000&out_trade_no=${askFor(orderId, payWays.alipay)}&sign="local"`
      .replaceAll('&', '&amp;')
      .replaceAll('"', '&quot;'),
  )
  shop.on(payEndpoints.WeChatLoad, ({ orderId }) => wechatOrder(askFor(orderId, payWays.wechat)))
  shop.on(payEndpoints.GetWeChatPayData, ({ orderId }) => wechatOrder(askFor(orderId, payWays.wechat, true)))

  shop.on(payEndpoints.PayOrder, ({ orderId, paytype }, user) => {
    // A corporate order gets its pay way but stays unpaid until the transfer arrives. Otherwise
    // the balance of the user who asks is charged, who need not be the buyer; paytype '1' applies
    // the friends' campaign.
    const order = payable(orderId)
    if (paytype === 'PublicToPublic') Object.assign(order, payWays.corporate)
    else payFromBalance(user, order, dueOf(order, paytype === '1'))
  })
  function payFromBalance(user: User, order: Order, due: number) {
    const balance = balanceOf(user)
    // Checked before the deduction, so a refusal leaves balance and order as they were. A balance
    // of 500 covers 190 and keeps 310.
    if (balance.yuan < due) refuse(refusalCode.refused, '余额不足')
    balance.yuan = yuan(balance.yuan - due)
    recordPayment(order, payWays.balance, due)
  }

  shop.on(payEndpoints.AddOrderPayAnother, ({ orderId }) => {
    // Going through `payable` refuses the mark for orders that are paid or cancelled.
    payable(orderId).isFriendPay = true
  })
  shop.anyone.onGet(payEndpoints.GetOrderPayAnotherSet, () => campaignsOf(world).friendPay)
  shop.onGet(payEndpoints.GetOrderGiveCoupon, ({ orderId }) => find(orderId).givenCoupons.map(couponRecord))

  shop.onGet(payEndpoints.GetCorporate, ({ orderId }) => transfersOf(world).get(orderId) ?? null)
  shop.on(payEndpoints.PayCorporate, (transfer) => {
    // Details can be sent again until their audit state is 1; each accepted submission replaces
    // the earlier one and starts at 0.
    if (transfersOf(world).get(transfer.orderID)?.auditState === 1)
      refuse(refusalCode.refused, '转账信息已审核，不能修改')
    transfersOf(world).set(transfer.orderID, { ...transfer, auditState: 0 })
  })

  // Here the simulated payment takes the money. The real provider would tell the shop in the same way.
  app.post('/local/payment', (context) => {
    const { tradeNumber } = context.env.payload as { tradeNumber: string }
    const asked = askedPaymentsOf(world).get(tradeNumber)
    // An unknown trade number ends here with status 400, before anything is recorded.
    if (!asked) return context.json({ msg: '订单信息有误' }, 400)
    recordPayment(asked.order, asked.way, asked.yuan)
    return context.json({ yuan: asked.yuan })
  })
}
