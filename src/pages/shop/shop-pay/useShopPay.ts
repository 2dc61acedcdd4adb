import { computed } from 'vue'
import { orderCheckEndpoints } from '@/api/product'
import { orderOffers } from '@/api/shopOrderRules'
import { payEndpoints } from '@/api/shopPay'
import { userInfo } from '@/api/userInfo'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import { isRefused } from '@/common/failure'
import * as loading from '@/common/loading'
import { makeSure } from '@/common/makeSure'
import { getShop, postShop } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { amountDue } from '@/components/pages/shop/amountDue'
import { isFromOrders } from '@/components/pages/shop/isFromOrders'
import { type PaymentFailure, usePayment } from '@/components/pages/shop/usePayment'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { Cancelled } from '@/platform/cancelled'
import { onBackPress, useScreen } from '@/platform/page'
import type { PaymentRequest } from '@/platform/payment'
import type { QueryOf } from '@/platform/query'
import type { queries } from '../checkoutQueries'
import { withoutEntities } from './orderText'
import { useAmountDue } from './useAmountDue'
import { useNewAmount } from './useNewAmount'

type Query = QueryOf<(typeof queries)['/pages/shop/shop-pay/shop-pay']>

const usualCloseMinutes = 30

/** Orders whose payment the analytics have counted. Several pay pages of the same order may find it paid. */
const countedOrders = new Set<string>()

/** One order that is to be paid, and the ways to do that. */
export function useShopPay(query: Query) {
  const { orderNumber, action, source = '未知', proId = '未知', productType } = query
  const screen = useScreen()
  const about = { productType: productType ?? '', source, proId }

  const { charged, answered, ...amounts } = useAmountDue(orderNumber, onNothingDue)
  const { isNew, isTelling } = useNewAmount(amounts.due, query.totalCash)
  const closeMinutes = useLoaded(async () => (await postShop(payEndpoints.GetOrderCloseTime)) ?? usualCloseMinutes)
  const balance = useLoaded(async () => (await postShop(payEndpoints.GetPaymentInfo)).balance, { renewed: true })
  const productChange = useLoaded(() => getShop(orderCheckEndpoints.CheckOrderProduct, { orderId: orderNumber }))

  const askShop = async () => (await amountDue(orderNumber)) === null
  const payment = usePayment(orderNumber, {
    askShop,
    onPaid() {
      events.emit('PaySuccess', {})
      void toPaySuccess()
    },
    onRefused: () => void amounts.totalCash.reload(),
  })

  const payWhenReady = (way: () => Promise<void>) =>
    payment.startPaying(async () => {
      if (await waitUntilReady()) await way()
    })

  /** Nobody pays another amount than they have read, or while they are asked whether they give the order up. */
  async function waitUntilReady(): Promise<boolean> {
    await loading.show('加载中', answered())
    await leaving
    return screen.isOpen() && !isLedOn && !isNew()
  }

  const order = { orderId: orderNumber, isPayAnother: 0, platform: 'APP支付' } as const
  const paymentData = {
    alipay: async () => withoutEntities(await postShop(payEndpoints.AlipayTradeAppPay, order)),
    wxpay: () => postShop(payEndpoints.WeChatLoad, order),
  }

  async function payByService(provider: PaymentRequest['provider']): Promise<void> {
    const failure = await payment.charge(provider, async () => {
      const data = await paymentData[provider]()
      await leaving
      return data
    })
    if (failure && (await wantsToTryAgain(failure)) && (await waitUntilReady())) await payByService(provider)
  }

  /** What the buyer is asked when Alipay or WeChat has taken no money. */
  async function wantsToTryAgain(failure: PaymentFailure): Promise<boolean> {
    const isCancelled = failure instanceof Cancelled
    toast.show(isCancelled ? '取消支付' : failure.message)
    const isWanted = await screen.showModal({
      title: '支付失败',
      content: isCancelled ? '用户取消' : '支付出现错误\n如果已经扣款，请不要重复支付，稍后再查询。',
      confirmText: '继续支付',
      cancelText: '取消支付',
    })
    if (!isWanted) trigger(umaAppShopEvent.event_shop_order_pay_cancel)
    // After a cancel, the question above does not warn of a second payment. But an earlier one may be in doubt.
    return isWanted && (!isCancelled || payment.mayPay())
  }

  async function askFriend(): Promise<void> {
    const asked = postShop(payEndpoints.AddOrderPayAnother, { orderId: orderNumber })
    await payment.learnFrom(loading.show('加载中', asked))
    screen.redirect('/pages/shop/order/otherPayDetail', { orderId: orderNumber, shareUserId: getbbsUserId() })
  }

  async function transfer(): Promise<void> {
    const sent = postShop(payEndpoints.PayOrder, { ...order, paytype: 'PublicToPublic' })
    await payment.learnFrom(loading.show('支付中', sent))
    events.emit('PaySuccess', {})
    void toPaySuccess(true)
  }

  async function payByBalance(): Promise<void> {
    const send = () => postShop(payEndpoints.PayOrder, { ...order, paytype: 'accountpay' })
    await payment.learnFrom(loading.show('支付中', makeSure(send, askShop)))
    payment.confirmPaid()
  }

  /** The shop says that nothing is due. If a payment was in doubt, that is news for the other screens, too. */
  function onNothingDue(): void {
    if (payment.isInDoubt.value) payment.confirmPaid()
    else void toPaySuccess()
  }

  /** The buyer is led on, or will be as soon as they are back on this screen. */
  let isLedOn = false
  async function toPaySuccess(isCorporate = false): Promise<void> {
    if (isLedOn) return
    isLedOn = true
    const endTurn = await screen.takeTurn() // a message may have led them elsewhere while they paid
    const order = {
      orderid: orderNumber,
      totalCash: charged.value ?? query.totalCash ?? 0,
      productType,
      groupFoundId: query.groupFoundId ?? 0,
      useScoreCost: query.useScoreCost ?? 0,
      dispatchMethodValue: query.dispatchMethodValue ?? 0,
      pickUpGoodName: query.pickUpGoodName,
      isChangeOrderProduct: productChange.data?.Result === false,
      changeOrderProductMsg: productChange.data?.Msg,
    } as const
    if (isCorporate) screen.redirect('/pages/shop/shop-pay-success-public/shop-pay-success-public', order)
    else screen.redirect('/pages/shop/shop-pay-success/shop-pay-success', { ...order, action })
    endTurn()
    if (!countedOrders.has(orderNumber)) trigger(umaAppShopEvent.event_shop_pay_success, about)
    countedOrders.add(orderNumber)
  }

  /** Whether the buyer gives the order up. As long as they are asked that, nothing is paid. */
  let leaving: Promise<boolean> | undefined
  const [leave] = useAction(async () => {
    if (isRefused(amounts.totalCash.failure) && !(await loading.show('加载中', canBePaid()))) return screen.close()
    const minutes = closeMinutes.data ?? usualCloseMinutes
    leaving = screen.showModal({
      title: '提示',
      content: `您的订单在${minutes}分钟内未支付将自动取消,请尽快完成支付!确定放弃支付?`,
      confirmText: '放弃支付',
      cancelText: '继续支付',
      danger: true,
    })
    if (!(await leaving)) return
    if (action === 'quorvel-plus')
      screen.redirect('/pages/quorvel-plus/quorvel-plus', { isPay: payment.isInDoubt.value, orderId: orderNumber })
    else screen.redirect('/pages/shop/order/detail', { orderid: orderNumber })
  })
  onBackPress(() => {
    if (isLedOn || isFromOrders()) return false
    void leave()
    return true
  })
  /** The shop names no amount for a cancelled order, nor when it is busy. As long as nobody knows better, it can be paid. */
  const canBePaid = (): Promise<boolean> =>
    postShop(userInfo.orderDetail, { orderId: orderNumber }).then(
      ({ order: [head] }) => orderOffers(head, 'pay'),
      () => true,
    )

  trigger(umaAppShopEvent.event_shop_pay, about)
  return {
    ...amounts,
    balance,
    payment,
    pay(provider: PaymentRequest['provider']) {
      trigger(umaAppShopEvent[`event_shop_order_pay_method_${provider}`])
      void payWhenReady(() => payByService(provider))
    },
    toOtherPayDetail: () => payWhenReady(askFriend),
    toPublicToPublicPay: () => payWhenReady(transfer),
    toBalancePay: () => payWhenReady(payByBalance),
    isBusy: computed(() => payment.isBusy.value || isTelling.value),
  }
}
