/*
 * Reckons the total of the cart in two stages that depend on each other: the discounts on the
 * ticked goods give a price, and that price decides the full reduction. Each answer is stored with
 * the goods or the sum for which it was asked, and is compared with the present ones before it is
 * used. Watchers start the questions, since neither loads by itself.
 */
import { computed, watch } from 'vue'
import { cartPrice, withFullReduction } from '@/api/cartPrice'
import { checkoutEndpoints } from '@/api/checkout'
import { cartEndpoints } from '@/api/shopCart'
import { orNone } from '@/common/failure'
import { getShop, postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import type { CartLine, useCart } from './useCart'

const idsOf = (lines: readonly CartLine[]): string => lines.map(({ ID }) => ID).join()

/** What the ticked lines cost. What the shop takes off counts only for the goods and the sum for which it was asked. */
export function useCartTotal({ cart, lines, ticked, areStored }: ReturnType<typeof useCart>) {
  const goods = computed(() => ticked.value.map(({ ID, BuyNum }) => `${ID}×${BuyNum}`).join())
  const discounts = useLoaded(
    async () => {
      // Read before the first await, as the ticks may change while the shop answers.
      const [cartIds, asked] = [idsOf(ticked.value), goods.value]
      const [rule, single] = await Promise.all([
        orNone(getShop(checkoutEndpoints.GetOrderLimitDiscountCart, { cartIds: idsOf(lines.value) })),
        cartIds ? orNone(getShop(checkoutEndpoints.GetLimitDiscountSingleCart, { cartIds })) : undefined,
      ])
      return { rule, singlePiece: single?.DiscountPrice ?? 0, goods: asked }
    },
    { auto: false },
  )
  const areDiscountsKnown = computed(() => discounts.data?.goods === goods.value)
  const price = computed(() => {
    // The rule was asked for all lines and so applies whatever is ticked; only the single-piece
    // discount depends on the ticked goods.
    const { rule, singlePiece = 0 } = discounts.data ?? {}
    return cartPrice(ticked.value, rule, areDiscountsKnown.value ? singlePiece : 0)
  })

  let askedTotal: number | undefined
  const reduction = useLoaded(
    async () => {
      // Noted at once and not with the answer, so that `askReduction` can tell which sum a running
      // request is for.
      const total = (askedTotal = price.value.totalPrice)
      return { total, state: await postShop(cartEndpoints.GetOrderDiscountDetails, { cartPrice: total }) }
    },
    { auto: false },
  )
  const isReductionKnown = computed(() => reduction.data?.total === price.value.totalPrice)
  async function askReduction(): Promise<void> {
    // Skips only a question for the same sum that is already under way.
    if (reduction.status !== 'loading' || askedTotal !== price.value.totalPrice) await reduction.reload()
  }
  const totalPrice = computed(() => {
    const { totalPrice: total } = price.value
    const state = isReductionKnown.value && reduction.data?.state
    return state ? withFullReduction(total, state) : Math.max(0, total)
  })

  /** Also asks if the lines are the same: an offer may have begun or ended. */
  async function reckon(): Promise<void> {
    if (!lines.value.length || !areStored()) return // the cart loads again after each changed count
    await discounts.reload()
    await askReduction()
  }
  // Watching `cart.data` itself catches a reload that brings the same ids, because each load gives
  // a new array.
  watch([() => cart.data, () => idsOf(lines.value), () => idsOf(ticked.value)], reckon)
  watch(
    () => price.value.totalPrice,
    () => {
      // While the discounts load, the price is provisional, and `reckon` asks for the reduction
      // after them anyway.
      if (lines.value.length && discounts.status !== 'loading') void askReduction()
    },
  )

  const parts = [cart, discounts, reduction]
  const hasFailed = computed(() => parts.some(({ status }) => status === 'failed'))
  return {
    goods,
    price,
    discounts,
    reduction,
    isReductionKnown,
    totalPrice,
    hasFailed,
    /** The total may still change by itself. */
    isCounting: computed(() => {
      if (parts.some(({ status }) => status === 'loading')) return true
      // A failed part ends the counting, as does an empty cart; otherwise the page would wait for
      // an answer that nobody has asked for.
      return lines.value.length > 0 && !hasFailed.value && !(areDiscountsKnown.value && isReductionKnown.value)
    }),
  }
}
