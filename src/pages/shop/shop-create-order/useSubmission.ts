import { ref } from 'vue'
import { calculateProductPrice } from '@/api/orderPrice'
import { formatPrice } from '@/api/priceUtil'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { DEVICE_TYPE_QUORVEL } from '@/common/deviceConfig'
import { isRefused, RequestFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { getAccount } from '@/common/storage'
import * as toast from '@/common/toast'
import { amountDue } from '@/components/pages/shop/amountDue'
import type { Basket } from '@/components/pages/shop/basket'
import type { Choices } from '@/components/pages/shop/newOrder'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import type { CreateOrder } from './useCreateOrder'
import { useEarlierOrder } from './useEarlierOrder'
import type { MadeOrder, OneOrder } from './useOneOrder'

const longestMessage = 1000
/** Why the buyer cannot join the group that they have chosen, by the shop's number of the refusal. */
const groupRefusals: Readonly<Record<number, { content: string; showCancel: boolean }>> = {
  9999: { content: '这个拼单已完成,请重新拼单', showCancel: false },
  8888: { content: '这个拼单已过期,请重新拼单', showCancel: true },
}

/** Makes one order of what the buyer sees, and hands it on to be paid. */
export function useSubmission(basket: Basket, order: CreateOrder, oneOrder: OneOrder) {
  const { kind, isShopCart, first, lines } = basket
  const screen = useScreen()
  const account = getAccount()
  const isDayOpen = ref(false)
  const earlierKnown = useEarlierOrder(basket, oneOrder.findUnheard, order.questions.ask)

  const [submitOrder, isSubmitting] = useAction(async () => {
    const seenTotal = order.isLoading.value ? undefined : order.totalPrice.value
    if (!(await waitUntilReady())) return
    const fault = findFault()
    if (fault) return toast.show(fault)
    if (kind !== 'rush' && kind !== 'group') trigger(umaAppShopEvent.event_shop_order_settlement)
    if (await wantsLaterDay()) {
      isDayOpen.value = true
      return
    }
    // The pay page gets the total that the buyer has seen at the tap. If it has changed since, that page tells them.
    const total = seenTotal ?? order.totalPrice.value
    const made = await makeOrder()
    if (made) await handOn(made, total)
  })

  /**
   * Waits until the total is known, and whether the buyer has ordered the same before. If the buyer is asked something
   * meanwhile, this gives false: the answer may change the order, so they tap again.
   */
  const waitUntilReady = (): Promise<boolean> =>
    loading.show('加载中', order.questions.isUnasked(Promise.all([order.counted(), earlierKnown()])))

  function findFault(): string | undefined {
    if (order.isPickedUp.value && !order.pickUpHospital.value) return '请选择配送方式' // nothing is handed out there any more
    if (order.isAddressNeeded.value && !order.address.value) return '请选择收货地址'
    if (order.leaveMessage.value.length > longestMessage) return `您好，买家留言字数请不要超过${longestMessage}字`
    return undefined
  }

  async function wantsLaterDay(): Promise<boolean> {
    const { isDeliveryTime, deliverTime } = order.shipping
    if (!isDeliveryTime || deliverTime.value || kind === 'group') return false
    const answer = await screen.showActionSheet({
      title: '该商品支持延迟发货\n我们将按照您选择的日期，提供最新批次的商品为您发货',
      items: [{ text: '我要立即发货', look: 'theme' }, '选择延迟发货日期'],
    })
    return answer > 0
  }

  /** Gives nothing if the group that the buyer wanted to join is full or over. */
  async function makeOrder(): Promise<MadeOrder | undefined> {
    // Nothing is ordered for buyers who have left, or who are being asked whether they leave.
    const isWanted = () => screen.isOpen() && !order.questions.areOpen.value
    try {
      return await loading.show('下单中', oneOrder.makeOrder(choices(), isWanted))
    } catch (failure) {
      if (isRefused(failure)) order.askAgain() // a coupon or a price may have changed
      const refusal = failure instanceof RequestFailure && kind === 'group' && groupRefusals[failure.code ?? 0]
      if (!refusal || !screen.isOpen()) throw failure
      if (await screen.showModal({ title: '提示', ...refusal })) screen.close()
      return undefined
    }
  }

  function choices(): Choices {
    const { address, isAddressNeeded, isPickedUp, pickUpHospital, discounts, points, addOns, shipping } = order
    return {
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
    }
  }

  async function handOn({ orderNumber, isOutdated }: MadeOrder, total: number): Promise<void> {
    // The phone's own total may lack an amount, or a price that has changed since.
    const isPaidInPoints = kind === 'score' && (await amountDue(orderNumber).catch(() => undefined)) === null
    if (!screen.isOpen()) {
      if (getAccount() === account) toast.show('订单已经生成，请在我的订单中查看')
      return oneOrder.forget()
    }
    const endTurn = await screen.takeTurn() // a message may have led the buyer elsewhere meanwhile
    if (isOutdated)
      await screen.showModal({ content: '您刚才提交的订单已经生成，之后的修改没有包含在内。', showCancel: false })
    oneOrder.forget()
    if (isOutdated) screen.redirect('/pages/shop/order/detail', { orderid: orderNumber })
    else toPayment(orderNumber, total, isPaidInPoints)
    endTurn()
  }

  function toPayment(orderNumber: string, total: number, isPaidInPoints: boolean): void {
    const groupFoundId = kind === 'group' ? Number(first.groupFoundId ?? 0) : undefined
    const pickedUp = lines.filter(({ IsPickUpGoods }) => IsPickUpGoods === 1).map(({ ProTitle }) => ProTitle)
    const about = {
      productType: kind,
      useScoreCost: kind === 'score' ? scoreCostOf(basket) : 0,
      ...(order.isPickedUp.value && { dispatchMethodValue: 1 as const, pickUpGoodName: pickedUp.join('，') }),
      groupFoundId,
    }
    if (isPaidInPoints)
      screen.redirect('/pages/shop/shop-pay-success/shop-pay-success', { orderid: orderNumber, totalCash: 0, ...about })
    else if (DEVICE_TYPE_QUORVEL)
      screen.redirect('/pages/shop/shop-pay-device/shop-pay-device', {
        orderNumber,
        totalCash: order.totalPrice.value,
        productType: kind,
        groupFoundId,
      })
    else
      screen.redirect('/pages/shop/shop-pay/shop-pay', {
        orderNumber,
        ...about,
        source: basket.source,
        proId: isShopCart ? 'cart' : first.ProId,
        totalCash: formatPrice(total),
      })
  }

  return { submitOrder, isSubmitting, isDayOpen }
}

/** What a points product costs in 禾点, all pieces together. */
export const scoreCostOf = ({ lines }: Basket): number =>
  calculateProductPrice(lines.map(({ ScoreCost = 0, BuyNum }) => ({ CurrentCash: ScoreCost, BuyNum })))
