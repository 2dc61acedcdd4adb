import { getAccount, getItem, setUserItem } from '@/common/storage'
import type { DoubtMemory } from '@/mixin/useRecordChanges'
import { type Basket, productIds } from './basket'

/** An order that has got no answer is paid or closed by then. */
const keptForMs = 86_400_000

interface Kept {
  changedAt: number
  doubt?: unknown
}

/** Remembers on the phone that an order of these products may have been made, though its buyer has never heard of it. */
export function orderDoubtOf(basket: Basket): DoubtMemory {
  let account = getAccount()
  const keyOf = () => `draft ${account} order of ${productIds(basket)}` // as earlier versions of the app have kept it
  const kept = getItem(keyOf()) as Kept | ''
  let doubt = kept && Date.now() - kept.changedAt < keptForMs ? kept.doubt : undefined

  return {
    get doubt() {
      return doubt
    },
    set doubt(value) {
      doubt = value
      account ||= getAccount() // a guest has logged in to order
      const isKnown = value === undefined
      if (getAccount() === account) setUserItem(keyOf(), isKnown ? undefined : { changedAt: Date.now(), doubt: value })
    },
    forget() {
      this.doubt = undefined
    },
  }
}
