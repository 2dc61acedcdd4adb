import { getAccount, getItem, setUserItem } from '@/common/storage'
import type { DoubtMemory } from '@/mixin/useRecordChanges'
import { type Basket, productIds } from './basket'

const storageKey = 'shop_orders_in_doubt'
/** After a day, an order without an answer is either paid, or closed by the shop. */
const keptForMs = 86_400_000

interface Kept {
  account: string
  /** Their ids, from `productIds`. */
  products: string
  changedAt: number
  /** What `useRecordChanges` needs to find the order. */
  doubt?: unknown
}

const stored = (): Kept[] =>
  ((getItem(storageKey) || []) as Kept[]).filter(({ changedAt }) => Date.now() - changedAt < keptForMs)

/** Remembers on the phone that an order of these products may have been made, though its buyer has never heard of it. */
export function orderDoubtOf(basket: Basket): DoubtMemory {
  const products = productIds(basket)
  let account = getAccount()
  const isOfThese = (kept: Kept) => kept.account === account && kept.products === products

  function store(doubt: unknown, changedAt = Date.now()): void {
    const others = stored().filter((kept) => !isOfThese(kept))
    setUserItem(storageKey, doubt === undefined ? others : [...others, { account, products, changedAt, doubt }])
  }

  // Earlier versions of the app have kept it among the drafts of forms.
  const formerKey = `draft ${account} order of ${products}`
  const former = getItem(formerKey) as Kept | ''
  if (former) {
    store(former.doubt, former.changedAt)
    setUserItem(formerKey, undefined)
  }
  let doubt = stored().find(isOfThese)?.doubt

  return {
    get doubt() {
      return doubt
    },
    set doubt(value) {
      doubt = value
      account ||= getAccount() // a guest has logged in to order
      if (getAccount() === account) store(value)
    },
    forget() {
      this.doubt = undefined
    },
  }
}
