import { ref } from 'vue'
import { calculateProductPrice } from '@/api/orderPrice'
import { formatPrice } from '@/api/priceUtil'
import type { ShopOrderItem } from '@/api/shopOrder'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { DEVICE_TYPE_QUORVEL } from '@/common/deviceConfig'
import { events } from '@/common/events'
import { isNotDone, RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { getAccount } from '@/common/storage'
import * as toast from '@/common/toast'
import { amountDue } from '@/components/pages/shop/amountDue'
import { type Basket, productIds } from '@/components/pages/shop/basket'
import { latestOrders, newOrderOf, orderNumberOf, orderOf } from '@/components/pages/shop/newOrder'
import { orderAnswered, sendOrder } from '@/components/pages/shop/ordersUnderWay'
import { useAction } from '@/mixin/useAction'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import type { CreateOrder } from './useCreateOrder'
import { useEarlierOrder } from './useEarlierOrder'

const longestMessage = 1000
/** A group that the buyer wanted to join, by the number of the refusal. */
const groupRefusals: Readonly<Record<number, { content: string; showCancel: boolean }>> = {
  9999: { content: '这个拼单已完成,请重新拼单', showCancel: false },
  8888: { content: '这个拼单已过期,请重新拼单', showCancel: true },
}

/** Makes one order of what the buyer sees, and hands it on to be paid. */
export function useSubmission(basket: Basket, order: CreateOrder) {
  const { kind, isShopCart, first, lines } = basket
  const { questions, counted, lostOrder } = order
  const screen = useScreen()
  const account = getAccount()
  const isDayOpen = ref(false)
  /** The order as it last went out. */
  let sent: string | undefined
  const what = productIds(basket)
  const answered = orderAnswered(what)
  const latestIds = async () => (await latestOrders()).map(({ OrderID }) => OrderID)
  let earlier = answered.then(latestIds)
  earlier.catch(() => {}) // then the order asks once more
  /** Without the earlier ones, an order whose answer was lost could not be found, and would be made again: then none is made. */
  const record = { ...newOrderOf(basket), earlier: () => (earlier = earlier.catch(latestIds)) }
  function tellOthers(): void {
    if (isShopCart) events.emit('OrderCreateSuccess', {})
    events.emit('OrderCreateSuccessToPay', { productType: kind })
    events.emit('OrderStateChange', {})
  }
  const changes = useRecordChanges(tellOthers, lostOrder)
  const earlierKnown = useEarlierOrder(
    basket,
    (tell) => answered.then(() => changes.findEarlier(record, tell)),
    questions.ask,
  )

  const fault = () => {
    if (order.isPickedUp.value && !order.pickUpHospital.value) return '请选择配送方式' // nothing is handed out there any more
    if (order.isAddressNeeded.value && !order.address.value) return '请选择收货地址'
    return order.leaveMessage.value.length > longestMessage && `您好，买家留言字数请不要超过${longestMessage}字`
  }

  const [submitOrder, isSubmitting] = useAction(async () => {
    // Coupons, 禾点 and freight may just be asked anew: what they change he reads before he pays.
    const read = order.isLoading.value ? undefined : order.totalPrice.value
    // With what the buyer answers it may be another order: then he taps again.
    if (!(await loading.show('加载中', questions.isUnasked(Promise.all([counted(), earlierKnown()]))))) return
    const why = fault()
    if (why) return toast.show(why)
    if (kind !== 'rush' && kind !== 'group') trigger(umaAppShopEvent.event_shop_order_settlement)

    const { isDeliveryTime, deliverTime } = order.shipping
    if (isDeliveryTime && !deliverTime.value && kind !== 'group') {
      const answer = await screen.showActionSheet({
        title: '该商品支持延迟发货\n我们将按照您选择的日期，提供最新批次的商品为您发货',
        items: [{ text: '我要立即发货', look: 'theme' }, '选择延迟发货日期'],
      })
      if (answer) {
        isDayOpen.value = true
        return
      }
    }
    await submit(read)
  })

  async function submit(read = order.totalPrice.value): Promise<void> {
    const { address, isAddressNeeded, isPickedUp, pickUpHospital, discounts, points, addOns, shipping } = order
    const body = orderOf(basket, {
      // A group order names the address even where nothing is sent.
      addressId: ((isAddressNeeded.value || kind === 'group') && address.value?.ID) || 0,
      postScript: order.leaveMessage.value,
      couponRecordId: discounts.coupon.value?.ID ?? 0,
      payScore: points.useScore.value,
      deliverType: order.dispatchMethodValue.value,
      isExchange: points.isExchanged.value,
      deliveryTime: shipping.deliverTime.value,
      deliveryScopeId: (isPickedUp.value && pickUpHospital.value?.ID) || 0,
      proCollIds: addOns.proCollIds.value,
    })
    const wish = JSON.stringify(body)
    let isSent = false
    let inDoubt = lostOrder.doubt
    try {
      const send: typeof record.send = async (body) => {
        // Who has left before it went out has ordered nothing, and may order anew.
        if (!screen.isOpen()) throw new RequestFailure('unsent', 'The buyer has left', { isTold: true })
        sent = wish
        isSent = true
        inDoubt = lostOrder.doubt
        return record.send(body)
      }
      const answer = await loading.show('下单中', sendOrder(what, changes.enter(body, { ...record, send })))
      const isOutdated = wish !== sent && !!record.isFinal?.(answer as ShopOrderItem)
      // The phone may end the app before the buyer hears of his order. A cart that is ordered cannot be ordered again.
      if (!isShopCart) lostOrder.doubt = inDoubt
      await goOn(orderNumberOf(answer), read, isOutdated)
    } catch (failure) {
      if (isSent && isNotDone(failure)) order.askAnew()
      const refusal = failure instanceof RequestFailure && kind === 'group' && groupRefusals[failure.code ?? 0]
      if (!refusal || !screen.isOpen()) throw failure
      if (await screen.showModal({ title: '提示', ...refusal })) screen.close()
    }
  }

  /** `read`: the total that the buyer has seen. `isOutdated`: the order is not what the form says now. */
  async function goOn(orderNumber: string, read: number, isOutdated: boolean): Promise<void> {
    tellOthers()
    // The phone's own total may lack an amount, or a price that has changed since.
    const isPaidInPoints = kind === 'score' && (await amountDue(orderNumber).catch(() => undefined)) === null
    if (!screen.isOpen()) {
      if (getAccount() === account) toast.show('订单已经生成，请在我的订单中查看')
      return lostOrder.forget()
    }
    const endTurn = await screen.takeTurn() // a message may have led the buyer elsewhere meanwhile
    if (isOutdated)
      await screen.showModal({ content: '您刚才提交的订单已经生成，之后的修改没有包含在内。', showCancel: false })
    lostOrder.forget() // before the form closes, which would tell the others once more
    if (isOutdated) return screen.redirect('/pages/shop/order/detail', { orderid: orderNumber })

    const pickedUp = order.isPickedUp.value && {
      dispatchMethodValue: 1 as const,
      pickUpGoodName: lines
        .filter(({ IsPickUpGoods }) => IsPickUpGoods === 1)
        .map(({ ProTitle }) => ProTitle)
        .join('，'),
    }
    const about = {
      productType: kind,
      useScoreCost: kind === 'score' ? scoreCostOf(basket) : 0,
      ...pickedUp,
      groupFoundId: kind === 'group' ? Number(first.groupFoundId ?? 0) : undefined,
    }
    if (isPaidInPoints)
      screen.redirect('/pages/shop/shop-pay-success/shop-pay-success', { orderid: orderNumber, totalCash: 0, ...about })
    else if (DEVICE_TYPE_QUORVEL)
      screen.redirect('/pages/shop/shop-pay-device/shop-pay-device', {
        orderNumber,
        totalCash: order.totalPrice.value,
        productType: kind,
        groupFoundId: about.groupFoundId,
      })
    else
      screen.redirect('/pages/shop/shop-pay/shop-pay', {
        orderNumber,
        ...about,
        source: basket.source,
        proId: isShopCart ? 'cart' : first.ProId,
        totalCash: formatPrice(read),
      })
    endTurn()
  }

  return { submitOrder, isSubmitting, isDayOpen }
}

/** What a points product costs in 禾点, all pieces together. */
export const scoreCostOf = ({ lines }: Basket): number =>
  calculateProductPrice(lines.map(({ ScoreCost = 0, BuyNum }) => ({ CurrentCash: ScoreCost, BuyNum })))
