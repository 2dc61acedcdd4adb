import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'
import { numberOf } from '@/api/answers'
import { cartPrice, withFullReduction } from '@/api/cartPrice'
import { checkoutEndpoints } from '@/api/checkout'
import { noDiscount } from '@/api/orderLine'
import { cartEndpoints, type CartItem } from '@/api/shopCart'
import { events, onEvent } from '@/common/events'
import { isNotDone, orNone, RequestFailure, tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { asUser } from '@/common/loginUtil'
import { getShop, postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'

/** A line as the cart shows it; everything in it goes on to the order. */
export interface CartLine extends CartItem {
  checked: boolean
  /** It is not sold any more, or nobody knows at what price. */
  disabled: boolean
  /** The most pieces that the shop has accepted. */
  MaxNum: number
}

const limitMessages = ['您购买的产品已达到单笔限定数量', '超出单笔限定数量范围']
/** Several quick taps on a count are one change. */
const sendAfterMs = 400

/** All that is sold is ticked, but for what `picks` says of a line. */
async function loadCart(picks: ReadonlyMap<number, boolean>): Promise<CartLine[]> {
  const rows = await postShop(cartEndpoints.GetCartList)
  return rows.map((row) => {
    const disabled = row.IsExceptSKU === 1 || row.OnSale !== 1 || numberOf(row.CurrentCash) === undefined
    const [FullNumDiscountInfo = noDiscount] = row.FullNumDiscountInfo
    return { ...row, FullNumDiscountInfo, disabled, checked: !disabled && (picks.get(row.ID) ?? true), MaxNum: 10_000 }
  })
}

const idsOf = (lines: readonly CartLine[]): string => lines.map(({ ID }) => ID).join()

/** The cart lives on the shop's server: changes are sent at once. */
export function useCart() {
  const lines = computed((): CartLine[] => cart.data ?? [])
  const ticked = computed(() => lines.value.filter(({ checked }) => checked))
  const counts = useCounts(lines)
  let changes = 0
  /** What the user has ticked, or left out: that holds however often the cart is asked for. */
  const picks = new Map<number, boolean>()
  const cart = useLoaded(asUser(load), { editable: true, renewed: true })

  /** An answer that knows nothing of the user's latest change would take it back. */
  async function load(): Promise<CartLine[]> {
    const before = changes
    await counts.settle()
    const rows = await loadCart(picks)
    return changes === before ? rows : load()
  }
  function tick(line: CartLine, isTicked: boolean): void {
    line.checked = isTicked && !line.disabled
    picks.set(line.ID, isTicked)
  }
  function changeCount(line: CartLine, count: number): void {
    changes++
    counts.change(line, count)
  }
  /** The shop has deleted it; the cart may have been loaded again meanwhile. */
  function drop({ ID: deleted }: CartLine): void {
    changes++
    const place = lines.value.findIndex(({ ID }) => ID === deleted)
    if (place >= 0) cart.data?.splice(place, 1)
  }

  const discounts = useLoaded(
    async () => {
      const cartIds = idsOf(ticked.value)
      const [rule, single] = await Promise.all([
        orNone(getShop(checkoutEndpoints.GetOrderLimitDiscountCart, { cartIds: idsOf(lines.value) })),
        cartIds ? orNone(getShop(checkoutEndpoints.GetLimitDiscountSingleCart, { cartIds })) : undefined,
      ])
      return { rule, singlePiece: single?.DiscountPrice ?? 0 }
    },
    { auto: false },
  )
  const price = computed(() => cartPrice(ticked.value, discounts.data?.rule, discounts.data?.singlePiece ?? 0))
  const reduction = useLoaded(
    () => postShop(cartEndpoints.GetOrderDiscountDetails, { cartPrice: price.value.totalPrice }),
    { auto: false },
  )
  const totalPrice = computed(() => {
    const { totalPrice } = price.value
    return reduction.data ? withFullReduction(totalPrice, reduction.data) : Math.max(0, totalPrice)
  })

  /** An offer may have begun or ended since, also where the lines are as they were. */
  async function reckon(): Promise<void> {
    if (!lines.value.length) return
    await discounts.reload()
    if (reduction.status !== 'loading') await reduction.reload() // else another total has asked already
  }
  watch([() => cart.data, () => idsOf(lines.value), () => idsOf(ticked.value), counts.accepted], reckon)
  watch(
    () => price.value.totalPrice,
    () => {
      if (lines.value.length && discounts.status !== 'loading') void reduction.reload()
    },
  )
  onEvent('OrderCreateSuccess', cart.reload)

  return {
    cart,
    lines,
    ticked,
    price,
    discounts,
    reduction,
    totalPrice,
    tick,
    changeCount,
    drop,
    reckon,
    settleCounts: counts.settle,
    /** Whether what is to be paid is still being asked for. */
    isCounting: computed(() => [discounts, reduction].some(({ status }) => status === 'loading')),
  }
}

/**
 * Counts that the user changes. What the shop refuses goes back to what it has; what it has not answered is sent again before
 * anything builds on it.
 */
function useCounts(lines: Readonly<Ref<readonly CartLine[]>>) {
  const accepted = ref(0)
  /** Of a line that was changed: how many pieces of it the shop has. */
  const stored = new WeakMap<CartLine, number>()
  const isUnsent = (line: CartLine) => line.BuyNum !== (stored.get(line) ?? line.BuyNum)
  let timer: ReturnType<typeof setTimeout> | undefined
  let sending = Promise.resolve()

  function change(line: CartLine, count: number): void {
    if (!stored.has(line)) stored.set(line, line.BuyNum)
    line.BuyNum = count
    clearTimeout(timer)
    timer = setTimeout(() => void settle(), sendAfterMs)
  }

  /** Ends with whether the shop has every count as it stands there. */
  async function settle(): Promise<boolean> {
    clearTimeout(timer)
    sending = sending.then(async () => {
      for (const line of lines.value.filter(isUnsent)) await send(line)
    })
    await sending
    return !lines.value.some(isUnsent)
  }

  async function send(line: CartLine): Promise<void> {
    const { ProId: pid, ProAttrId: proAttrId, BuyNum: buyNum } = line
    try {
      await loading.show('修改中', postShop(cartEndpoints.UpdateCart, { pid, proAttrId, buyNum }))
      stored.set(line, buyNum)
      accepted.value++
      events.emit('CartNumChange', {})
    } catch (failure) {
      tellFailure(failure)
      if (!isNotDone(failure)) return
      line.BuyNum = stored.get(line) ?? buyNum
      if (failure instanceof RequestFailure && limitMessages.includes(failure.text)) line.MaxNum = line.BuyNum
    }
  }

  onScopeDispose(() => void settle())
  return { accepted, change, settle }
}
