import { computed, watch } from 'vue'
import { priceText, type Yuan } from '@/api/priceUtil'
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
import { usePayment } from '@/components/pages/shop/usePayment'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { onBackPress, useScreen } from '@/platform/page'
import type { PaymentRequest } from '@/platform/payment'
import type { QueryOf } from '@/platform/query'
import type { queries } from '../checkoutQueries'
import { withoutEntities } from './orderText'
import { useAmountDue } from './useAmountDue'

type Query = QueryOf<(typeof queries)['/pages/shop/shop-pay/shop-pay']>

const usualCloseMinutes = 30

/** Orders whose payment the analytics know: an older pay page of the same order finds it paid, too. */
const countedOrders = new Set<string>()

/** One order that is to be paid, and the ways to do that. */
export function useShopPay(query: Query) {
  const { orderNumber, action, source = '未知', proId = '未知', productType } = query
  const screen = useScreen()
  const about = { productType: productType ?? '', source, proId }

  const { charged, answered, ...amounts } = useAmountDue(orderNumber, settleAtOnce)
  const closeMinutes = useLoaded(async () => (await postShop(payEndpoints.GetOrderCloseTime)) ?? usualCloseMinutes)
  const balance = useLoaded(async () => (await postShop(payEndpoints.GetPaymentInfo)).balance, { renewed: true })
  const productChange = useLoaded(() => getShop(orderCheckEndpoints.CheckOrderProduct, { orderId: orderNumber }))

  const isPaid = async () => (await amountDue(orderNumber)) === null
  const payment = usePayment(orderNumber, {
    isPaid,
    onPaid() {
      events.emit('PaySuccess', {})
      void toPaySuccess()
    },
    onRefused: () => void amounts.totalCash.reload(),
  })
  // Who asks after a payment may learn that the order is closed: then it has no amount any more, and he may leave.
  watch(payment.isChecking, (isChecking) => {
    if (!isChecking && !payment.isPaid.value) void amounts.totalCash.reload()
  })
  /** Nothing was due when the screen opened: only a payment that was in doubt is news. */
  function settleAtOnce(): void {
    if (payment.isInDoubt.value) payment.settle()
    else void toPaySuccess()
  }

  /** A price may have changed just before the order was made. `read`: the amount that the buyer knows. */
  const isNew = (due: Yuan | undefined, read: Yuan | undefined): boolean =>
    !!Number(due) && read !== undefined && priceText(due) !== priceText(read)
  watch(amounts.due, (due, read = query.totalCash) => {
    if (isNew(due, read)) void tellChange(due, read)
  })
  const [tellChange, isTelling] = useAction(async (due: Yuan | undefined, read: Yuan | undefined) => {
    const endTurn = await screen.takeTurn()
    await screen.showModal({
      title: '订单金额有变化',
      content: `订单原来的金额是${priceText(read)}，现在应付${priceText(due)}。请确认后再支付。`,
      showCancel: false,
    })
    endTurn()
  })

  /** Whether he gives the order up: as long as he is asked that, nothing is paid. */
  let leaving: Promise<boolean> | undefined

  /** Ends once the shop has said what is due. Where that is new, the buyer reads it first and taps again. */
  async function hasReadAmount(): Promise<boolean> {
    const read = amounts.due.value ?? query.totalCash
    await loading.show('加载中', answered())
    await leaving
    return screen.isOpen() && !isSettled && !isNew(amounts.due.value, read)
  }
  const wayToPay = <Given extends unknown[]>(pay: (...given: Given) => Promise<void>) =>
    useAction(async (...given: Given) => {
      if (await hasReadAmount()) await pay(...given)
    })

  /** The renewed amount says once more what a payment has said. */
  let isSettled = false
  async function toPaySuccess(isCorporate = false): Promise<void> {
    if (isSettled) return
    isSettled = true
    const endTurn = await screen.takeTurn() // a message may have led the user elsewhere while he paid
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

  const order = { orderId: orderNumber, isPayAnother: 0, platform: 'APP支付' } as const
  const paymentData = {
    alipay: async () => withoutEntities(await postShop(payEndpoints.AlipayTradeAppPay, order)),
    wxpay: () => postShop(payEndpoints.WeChatLoad, order),
  }
  const [pay, isPaying] = wayToPay(async (provider: PaymentRequest['provider']) => {
    trigger(umaAppShopEvent[`event_shop_order_pay_method_${provider}`])
    const prepare = async () => {
      const data = await paymentData[provider]()
      await leaving
      return data
    }
    let outcome = await payment.takePayment(provider, prepare)
    while (outcome !== 'settled' && outcome !== 'silent') {
      const isCancelled = outcome === 'cancelled'
      toast.show(outcome === 'cancelled' ? '取消支付' : outcome.message)
      const goesOn = await screen.showModal({
        title: '支付失败',
        content: isCancelled ? '用户取消' : '支付出现错误\n如果已经扣款，请不要重复支付，稍后再查询。',
        confirmText: '继续支付',
        cancelText: '取消支付',
      })
      if (!goesOn) return trigger(umaAppShopEvent.event_shop_order_pay_cancel)
      if (!(await hasReadAmount())) return
      outcome = await payment.takePayment(provider, prepare, !isCancelled)
    }
  })
  const [toOtherPayDetail, isAskingFriend] = wayToPay(async () => {
    if (!(await payment.mayPay())) return
    await payment.unlessPaid(
      loading.show('加载中', postShop(payEndpoints.AddOrderPayAnother, { orderId: orderNumber })),
    )
    if (payment.isPaid.value) return
    screen.redirect('/pages/shop/order/otherPayDetail', { orderId: orderNumber, shareUserId: getbbsUserId() })
  })
  const [toPublicToPublicPay, isTransferring] = wayToPay(async () => {
    if (!(await payment.mayPay())) return
    await payment.unlessPaid(
      loading.show('支付中', postShop(payEndpoints.PayOrder, { ...order, paytype: 'PublicToPublic' })),
    )
    if (payment.isPaid.value) return
    events.emit('PaySuccess', {})
    void toPaySuccess(true)
  })
  const [toBalancePay, isTakingBalance] = wayToPay(async () => {
    if (!(await payment.mayPay())) return
    await payment.unlessPaid(
      loading.show(
        '支付中',
        makeSure(() => postShop(payEndpoints.PayOrder, { ...order, paytype: 'accountpay' }), isPaid),
      ),
    )
    payment.settle()
  })

  onBackPress(() => {
    if (isSettled || isFromOrders()) return false
    void leave()
    return true
  })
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
    pay,
    toOtherPayDetail,
    toPublicToPublicPay,
    toBalancePay,
    isBusy: computed(() =>
      [isTelling, isPaying, payment.isChecking, isAskingFriend, isTransferring, isTakingBalance].some(
        ({ value }) => value,
      ),
    ),
  }
}
