import { computed, onScopeDispose, type Ref } from 'vue'
import { numberOf } from '@/api/answers'
import { noDiscount } from '@/api/orderLine'
import { cartEndpoints, type CartItem, type CartRow } from '@/api/shopCart'
import { events, onEvent } from '@/common/events'
import { isNotDone, RequestFailure, tellFailure } from '@/common/failure'
import * as loading from '@/common/loading'
import { asUser } from '@/common/loginUtil'
import { postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { onShow } from '@/platform/page'

/** A line as the cart shows it; everything in it goes on to the order. */
export interface CartLine extends CartItem {
  checked: boolean
  /** It is not sold any more, or nobody knows at what price. */
  disabled: boolean
  /** The most pieces that the shop has accepted. */
  MaxNum: number
}

const limitMessages = ['您购买的产品已达到单笔限定数量', '超出单笔限定数量范围']
const mostPieces = 10_000
/** Several quick taps on a count are one change. */
const sendAfterMs = 400

/** The cart lives on the shop's server: changes are sent at once. */
export function useCart() {
  const lines = computed((): CartLine[] => cart.data ?? [])
  const ticked = computed(() => lines.value.filter(({ checked }) => checked))
  const counts = useCounts(lines, () => void (cart.status === 'loading' ? counts.sendAll() : cart.reload()))
  let changes = 0
  /** What the user has ticked or left out since the cart has come to the front. All else that is sold is ticked. */
  const picks = new Map<number, boolean>()
  onShow(() => {
    picks.clear()
    for (const line of lines.value) line.MaxNum = mostPieces
  })
  const cart = useLoaded(asUser(load), { editable: true, renewed: true })

  /** If the user changes something while the cart loads, the answer lacks that. So it is asked for again. */
  async function load(): Promise<CartLine[] | undefined> {
    const before = changes
    const rows = (await counts.sendAll()) ? await postShop(cartEndpoints.GetCartList) : undefined
    return changes === before ? rows?.map(lineOf) : load()
  }
  function lineOf(row: CartRow): CartLine {
    const disabled = row.IsExceptSKU === 1 || row.OnSale !== 1 || numberOf(row.CurrentCash) === undefined
    const checked = !disabled && (picks.get(row.ID) ?? true)
    const [FullNumDiscountInfo = noDiscount] = row.FullNumDiscountInfo
    const { MaxNum = mostPieces } = lines.value.find(({ ID }) => ID === row.ID) ?? {}
    return { ...row, FullNumDiscountInfo, disabled, checked, MaxNum }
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
  /** Gives true once the shop has every count that the user sees, and the lines have its prices for them. */
  const syncWithShop = async (): Promise<boolean> => (counts.areStored() && cart.status === 'ready') || cart.reload()

  onEvent('OrderCreateSuccess', cart.reload)

  return { cart, lines, ticked, areStored: counts.areStored, tick, changeCount, drop, syncWithShop }
}

/**
 * Counts that the user changes. A count that the shop refuses goes back to the one that it has. If an answer is lost,
 * the count is sent again before the cart is loaded or ordered.
 */
function useCounts(lines: Readonly<Ref<readonly CartLine[]>>, onDue: () => void) {
  /** How many pieces the shop has of each line that the user has changed. */
  const stored = new WeakMap<CartLine, number>()
  const isUnsent = (line: CartLine) => line.BuyNum !== (stored.get(line) ?? line.BuyNum)
  let timer: ReturnType<typeof setTimeout> | undefined
  let sending = Promise.resolve()

  function change(line: CartLine, count: number): void {
    if (!stored.has(line)) stored.set(line, line.BuyNum)
    line.BuyNum = count
    clearTimeout(timer)
    timer = setTimeout(onDue, sendAfterMs)
  }

  /** Whether the shop has every count as it stands there. */
  const areStored = () => !lines.value.some(isUnsent)
  /** Sends every count that the shop does not have yet, and ends with whether it has accepted them all. */
  async function sendAll(): Promise<boolean> {
    clearTimeout(timer)
    sending = sending.then(async () => {
      for (const line of lines.value.filter(isUnsent)) await send(line)
    })
    await sending
    return areStored()
  }

  async function send(line: CartLine): Promise<void> {
    const { ProId: pid, ProAttrId: proAttrId, BuyNum: buyNum } = line
    try {
      await loading.show('修改中', postShop(cartEndpoints.UpdateCart, { pid, proAttrId, buyNum }))
      stored.set(line, buyNum)
      events.emit('CartNumChange', {})
    } catch (failure) {
      tellFailure(failure)
      if (!isNotDone(failure)) return
      line.BuyNum = stored.get(line) ?? buyNum
      if (failure instanceof RequestFailure && limitMessages.includes(failure.text)) line.MaxNum = line.BuyNum
    }
  }

  onScopeDispose(() => void sendAll())
  return { change, areStored, sendAll }
}
