import { computed, ref, watch, type WatchSource } from 'vue'
import { checkoutEndpoints } from '@/api/checkout'
import { calculateDiscountedPrice, calculatePrice, calculateProductPrice, type PriceTerms } from '@/api/orderPrice'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { RequestFailure } from '@/common/failure'
import { getShop, postShop } from '@/common/request'
import { type Basket, takesCoupons, takesPoints } from '@/components/pages/shop/basket'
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

/**
 * An order that is being prepared: what applies to it, what the buyer chooses, and what it costs. If it `mayExistAlready` in
 * the shop, it holds the coupon and the 禾点, so these stay as they were sent.
 */
export function useCreateOrder(basket: Basket, mayExistAlready: () => boolean) {
  const { kind, isShopCart, first, lines, combinaPrice } = basket
  const isCanUseCouponOrDisCount = takesCoupons(basket)
  const isCanUseScore = takesPoints(basket)

  const terms = (): PriceTerms => ({
    goods: totalProductPrice,
    freight: freight.data ?? 0,
    coupon: discounts.coupon.value?.Price ?? 0,
    fullReduction: fullReduction.data ?? 0,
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
  const { address, addresses, freight, isPickedUp, pickUpPoints } = delivery
  const discounts = useDiscounts(
    basket,
    totalPrice,
    computed(() => calculateDiscountedPrice(terms())),
  )
  const { coupons, fullReduction } = discounts
  const points = usePoints(basket, discounts.coupon, ask)
  const shipping = useShippingDate(basket, ask)

  /** The names of the gifts, or the shop's hint what is missing to get one. */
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
  const payRatio = useCampaign(async () => (kind === 'normal' ? getShop(checkoutEndpoints.GetPayDiscount) : null))

  /** Gifts and add-ons are known. */
  const hasOffers = ref(false)
  /** Asks for each part once, in the order in which they need each other. */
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
    // What an exchange costs is compared with the buyer's 禾点.
    if ((await exchangeKnown) && points.exchange.data && !points.scoreInfo.data) await points.scoreInfo.reload()
  }
  const isLoading = ref(true)
  void load().finally(() => {
    isLoading.value = false
    const proId = isShopCart ? 'cart' : first.ProId
    trigger(umaAppShopEvent.event_shop_order, { proId, productType: kind, source: basket.source })
  })

  // What depends on a choice is asked for as soon as the choice changes, so that nobody takes an old amount for the new
  // one.
  const follow = (amount: Loaded<unknown>, causes: WatchSource[], isDue = () => amount.status !== 'idle') =>
    watch(causes, () => isDue() && void amount.reload(), { flush: 'sync' })
  const couponId = () => discounts.coupon.value?.ID
  follow(freight, [address, isPickedUp, addOns.proCollIds], () => !!address.value || isPickedUp.value)
  follow(fullReduction, [couponId])
  follow(points.scoreInfo, [couponId])
  // Whether a coupon fits depends on the freight, too. Until the full reduction is asked for, `discounts.load` still
  // asks for the coupons itself.
  const canCouponsChange = () => freight.status === 'ready' && fullReduction.status !== 'idle' && !mayExistAlready()
  follow(coupons, [() => freight.status], canCouponsChange)

  /** All that the total depends on. An amount that could not be loaded counts as 0, and says so. */
  const amounts: Loaded<unknown>[] = [
    addresses,
    freight,
    coupons,
    fullReduction,
    discounts.quantity,
    discounts.singlePiece,
    points.scoreInfo,
    points.useScoreInfo,
  ]
  const all = [pickUpPoints, ...amounts]
  const isAny = (status: Loaded<unknown>['status'], parts = all) => parts.some((part) => part.status === status)

  /** Asks again for everything that could not be loaded, or may have changed since. */
  function askAgain(): void {
    const isFixed = mayExistAlready()
    const due = all.filter(({ status }) => status === 'failed' || (status === 'ready' && !isFixed))
    const areCouponsToFollow = due.includes(freight) && !isFixed // they are asked for once the freight is known
    for (const part of due) if (part !== coupons || !areCouponsToFollow) void part.reload()
  }
  onShow(askAgain)

  const isCounting = computed(() => isLoading.value || isAny('loading'))
  return {
    ...delivery,
    dispatchMethodValue,
    discounts,
    points,
    addOns,
    shipping,
    questions,
    gifts,
    payRatio,
    /** The buyer's remark to the shop. */
    leaveMessage: ref(''),
    isCanUseCouponOrDisCount,
    isCanUseScore,
    totalProductPrice,
    totalPrice,
    askAgain,
    /** Until everything has been asked for once. */
    isLoading,
    isCounting,
    /** Ends once the total is what the present choices cost. */
    async counted(): Promise<void> {
      if (isCounting.value) await new Promise((resolve) => watch(isCounting, resolve, { once: true }))
    },
    isIncomplete: computed(() => isAny('failed', amounts)),
    /** Whether all that stands above the amounts is known: address, gifts, add-ons, discount for several pieces. */
    isArranged: computed(() => hasOffers.value && !isAny('loading', [addresses, discounts.quantity])),
  }
}
export type CreateOrder = ReturnType<typeof useCreateOrder>
