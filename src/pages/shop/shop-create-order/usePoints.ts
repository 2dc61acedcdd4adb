import { computed, type Ref, ref, watch } from 'vue'
import { checkoutEndpoints } from '@/api/checkout'
import { formatPrice } from '@/api/priceUtil'
import type { OrderCoupon } from '@/api/shopCoupon'
import { umaAppShopEvent } from '@/common/analytics/eventTables'
import { RequestFailure } from '@/common/failure'
import { getShop, postShop } from '@/common/request'
import * as toast from '@/common/toast'
import { type Basket, productIds, questionOf, takesPoints } from '@/components/pages/shop/basket'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import type { Ask } from './useQuestions'

/** 禾点 are taken in hundreds. */
export const pointsStep = 100
/** The shop's number for "has exchanged before". */
const exchangedBefore = 70004

/**
 * 禾点 that pay a part of the order, and those that buy test strips with it. Of the names that begin with "use", only
 * `usePoints` and `useLoaded` are composables: `useScore` is the number of 禾点 that the buyer uses.
 */
export function usePoints(basket: Basket, coupon: Readonly<Ref<OrderCoupon | undefined>>, ask: Ask) {
  const useScoreInfo = useLoaded(() => postShop(checkoutEndpoints.MoneyPerIntegral), { auto: false })
  const scoreInfo = useLoaded(
    async () => {
      const info = await postShop(checkoutEndpoints.GetUserUsableScore, questionOf(basket, coupon.value))
      if (info.AllUserScore < info.UseFullScore) isUseScore.value = false
      return info
    },
    { auto: false },
  )
  watch(
    () => coupon.value?.ID,
    () => (wanted.value = undefined),
  )
  /** Taken only when the buyer switches it on: it costs many of their 禾点. */
  const exchange = useLoaded(loadExchange, { auto: false })

  const isUseScore = ref(takesPoints(basket) || basket.kind === 'score')
  const wantsExchange = ref(false)
  /** What the buyer has set; undefined: as much as can be used. */
  const wanted = ref<number>()

  const all = computed(() => scoreInfo.data?.AllUserScore ?? 0)
  const isScoreEnough = computed(() => !!exchange.data && all.value >= exchange.data.ExchangeScore)
  const isExchanged = computed({
    get: () => wantsExchange.value && isScoreEnough.value,
    set: (isWanted) => (wantsExchange.value = isWanted),
  })
  /** The 禾点 that the exchange leaves. */
  const free = computed(() => all.value - (isExchanged.value ? (exchange.data?.ExchangeScore ?? 0) : 0))
  const most = computed(() => {
    const usable = Math.trunc(scoreInfo.data?.UserUsableScore ?? 0)
    return free.value >= usable ? usable : Math.floor(free.value / pointsStep) * pointsStep
  })
  const useScore = computed(() => (isUseScore.value ? Math.min(wanted.value ?? most.value, most.value) : 0))
  /** What so many 禾点 are worth, in yuan. For all that can be used, the shop says the amount itself. */
  function moneyFor(score: number): string {
    const { UserUsableScore = 0, MoneyPerIntegral = 0 } = scoreInfo.data ?? {}
    if (!score || !UserUsableScore) return formatPrice(0)
    if (score === UserUsableScore) return formatPrice(MoneyPerIntegral)
    return formatPrice(score * (useScoreInfo.data?.MoneyPerIntegral ?? MoneyPerIntegral / UserUsableScore))
  }
  const useMoneyPerIntegral = computed(() => moneyFor(useScore.value))

  async function loadExchange() {
    const proIds = basket.isShopCart ? productIds(basket) : String(basket.first.ProId)
    try {
      return await getShop(checkoutEndpoints.GetProductExchange, { proIds })
    } catch (failure) {
      if (!(failure instanceof RequestFailure) || failure.kind !== 'refused') throw failure
      if (failure.code === exchangedBefore)
        void ask({ title: '', content: '您已参加过禾点换购试条活动，本单无换购奖励', showCancel: false })
      return null
    }
  }

  function scoreNumChange(count: number): void {
    if (count > all.value) toast.show('使用禾点数量不能超过总数量')
    wanted.value = Math.min(Math.max(0, Math.floor(count)), most.value)
  }

  function scoreSwitchChange(isOn: boolean): void {
    isUseScore.value = isOn
    if (isOn) trigger(umaAppShopEvent.event_shop_order_score_use)
  }

  return {
    useScoreInfo,
    scoreInfo,
    exchange,
    isUseScore,
    isExchanged,
    isScoreEnough,
    free,
    most,
    mostMoney: computed(() => moneyFor(most.value)),
    useScore,
    useMoneyPerIntegral,
    scoreNumChange,
    scoreSwitchChange,
  }
}
