import { computed, ref, watch, type WatchSource } from 'vue'
import { checkoutEndpoints } from '@/api/checkout'
import { calculateDiscountedPrice, calculatePrice, calculateProductPrice, type PriceTerms } from '@/api/orderPrice'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { RequestFailure } from '@/common/failure'
import { getShop, postShop } from '@/common/request'
import { type Basket, takesCoupons, takesPoints } from '@/components/pages/shop/basket'
import { orderDoubtOf } from '@/components/pages/shop/orderDoubt'
import { useCampaign } from '@/components/pages/shop/useCampaign'
import { type Loaded, useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { onShow } from '@/platform/page'
import { useAddOns } from './useAddOns'
import { type DeliverType, deliverTypes, useDelivery } from './useDelivery'
import { useDiscounts } from './useDiscounts'
import { usePoints } from './usePoints'
import { useQuestions } from './useQuestions'
import { useShippingDate } from './useShippingDate'

/** An order that is being prepared: what applies to it, what the buyer chooses, and what it costs. */
export function useCreateOrder(basket: Basket) {
  const { kind, isShopCart, first, lines, combinaPrice } = basket
  const isCanUseCouponOrDisCount = takesCoupons(basket)
  const isCanUseScore = takesPoints(basket)

  const terms = (): PriceTerms => ({
    goods: totalProductPrice,
    freight: delivery.freight.data ?? 0,
    coupon: discounts.coupon.value?.Price ?? 0,
    fullReduction: discounts.fullReduction.data ?? 0,
    quantityDiscount: discounts.quantity.data?.DiscountPrice ?? 0,
    singlePieceDiscount: discounts.singlePiece.data?.DiscountPrice ?? 0,
    addOns: addOns.ticked.value,
    points: points.useMoneyPerIntegral.value,
  })
  const totalProductPrice = calculateProductPrice(lines, combinaPrice)
  const totalPrice = computed(() => calculatePrice(terms()))

  const dispatchMethodValue = ref<DeliverType>(deliverTypes.express)
  const addOns = useAddOns(
    basket,
    computed(() => dispatchMethodValue.value === deliverTypes.pickUp),
  )
  const questions = useQuestions()
  const { ask } = questions
  const delivery = useDelivery(basket, dispatchMethodValue, addOns, totalPrice, ask)
  const discounts = useDiscounts(
    basket,
    totalPrice,
    computed(() => calculateDiscountedPrice(terms())),
  )
  const points = usePoints(basket, discounts.coupon, ask)
  const shipping = useShippingDate(basket, ask)

  /** Their names, or what the shop says that is missing for one. */
  const gifts = useLoaded(
    async () => {
      const { ProId: pid, BuyNum: buyAmount, CurrentCash: cash, SKUInfoId: skuId } = first
      try {
        const given = await postShop(checkoutEndpoints.GetProductGift, { pid, buyAmount, cash, skuId })
        return { names: given.map(({ Title }) => Title), hint: '' }
      } catch (failure) {
        if (!(failure instanceof RequestFailure) || !failure.text.includes('温馨提示')) throw failure
        return { names: [], hint: failure.text }
      }
    },
    { auto: false },
  )
  const payDiscount = useCampaign(async () => (kind === 'normal' ? getShop(checkoutEndpoints.GetPayDiscount) : null))

  const hasOffers = ref(false)
  async function load(): Promise<void> {
    const addOnsKnown = addOns.load()
    await delivery.load()
    void delivery.loadAddresses()
    const exchangeKnown = isCanUseCouponOrDisCount && points.exchange.reload()
    const giftsKnown = kind === 'normal' && !isShopCart && gifts.reload()
    void Promise.all([addOnsKnown, giftsKnown]).then(() => (hasOffers.value = true))
    if (isCanUseCouponOrDisCount) await discounts.load()
    if (isCanUseScore) void points.useScoreInfo.reload()
    if (isCanUseScore || kind === 'score') await points.scoreInfo.reload()
    else points.isUseScore.value = false
    // What an exchange costs is compared with the buyer's 禾点.
    if ((await exchangeKnown) && points.exchange.data && !points.scoreInfo.data) await points.scoreInfo.reload()
  }

  const isLoading = ref(true)
  void load().finally(() => {
    isLoading.value = false
    trigger(umaAppShopEvent.event_shop_order, {
      proId: isShopCart ? 'cart' : first.ProId,
      productType: kind,
      source: basket.source,
    })
  })

  /** All that the total depends on. An amount that could not be loaded counts as 0, and says so. */
  const amounts: readonly Loaded<unknown>[] = [
    delivery.addresses,
    delivery.freight,
    discounts.coupons,
    discounts.fullReduction,
    discounts.quantity,
    discounts.singlePiece,
    points.scoreInfo,
    points.useScoreInfo,
  ]
  const lostOrder = orderDoubtOf(basket)
  /** What was in doubt when the shop has refused an order: since then it is known that none was made. */
  let settledDoubt: unknown
  /** An order may hold the coupon and the 禾点: they stay as they were sent. */
  const mayBeOrdered = () => lostOrder.doubt !== settledDoubt

  function reload(...old: Loaded<unknown>['status'][]): void {
    const due = [delivery.pickUpPoints, ...amounts].filter(({ status }) => old.includes(status))
    const followsFreight = (part: Loaded<unknown>) =>
      part === discounts.coupons && due.includes(delivery.freight) && !mayBeOrdered()
    for (const part of due) if (!followsFreight(part)) void part.reload()
  }
  function askAnew(): void {
    settledDoubt = lostOrder.doubt
    reload('failed', 'ready')
  }
  const askAgain = () => (mayBeOrdered() ? reload('failed') : askAnew())

  /** What makes an amount old: it is asked for at once, so that nobody takes the former answer for the new one. */
  const follow = (amount: Loaded<unknown>, causes: WatchSource[], isDue = () => amount.status !== 'idle') =>
    watch(causes, () => isDue() && void amount.reload(), { flush: 'sync' })
  const { address, freight, isPickedUp } = delivery
  const { coupons, fullReduction } = discounts
  const couponId = () => discounts.coupon.value?.ID
  follow(freight, [address, dispatchMethodValue, addOns.proCollIds], () => !!address.value || isPickedUp.value)
  follow(fullReduction, [couponId])
  follow(points.scoreInfo, [couponId])
  // Whether a coupon fits depends on the freight, too. The very first question only helps to find the full reduction.
  const canCouponsChange = () => freight.status === 'ready' && fullReduction.status !== 'idle' && !mayBeOrdered()
  follow(coupons, [() => freight.status], canCouponsChange)

  // Coupons, 禾点 and discounts may have come and gone meanwhile; and without a login there were no answers.
  onShow(askAgain)
  const isCounting = computed(
    () => isLoading.value || [delivery.pickUpPoints, ...amounts].some(({ status }) => status === 'loading'),
  )
  /** Ends once the total is what the present choices cost. */
  async function counted(): Promise<void> {
    if (isCounting.value) await new Promise((resolve) => watch(isCounting, resolve, { once: true }))
  }

  return {
    ...delivery,
    dispatchMethodValue,
    discounts,
    points,
    addOns,
    shipping,
    questions,
    gifts,
    payDiscount,
    leaveMessage: ref(''),
    lostOrder,
    isCanUseCouponOrDisCount,
    isCanUseScore,
    totalProductPrice,
    totalPrice,
    isLoading,
    isCounting,
    /** Whether all that stands above the amounts is known: address, gifts, add-ons, and what is cheaper by its number. */
    isArranged: computed(
      () => hasOffers.value && ![delivery.addresses, discounts.quantity].some(({ status }) => status === 'loading'),
    ),
    counted,
    isIncomplete: computed(() => amounts.some(({ status }) => status === 'failed')),
    askAgain,
    askAnew,
  }
}
export type CreateOrder = ReturnType<typeof useCreateOrder>
