import { ref } from 'vue'
import { getItem, setUserItem } from '@/common/storage'

const key = 'payments in doubt'
const keptForMs = 86_400_000

/** When the payment of each order was begun. */
type Doubts = readonly { orderNumber: string; at: number }[]

const stored = (): Doubts => ((getItem(key) || []) as Doubts).filter(({ at }) => Date.now() - at < keptForMs)

const isOf = (number: string) => (doubt: Doubts[number]) => doubt.orderNumber === number

/** The orders of which nobody knows whether they are paid. */
export const ordersInDoubt = (): readonly string[] => stored().map(({ orderNumber }) => orderNumber)

/**
 * Whether somebody has begun to pay this order and nobody knows the end. The phone keeps that: the system may close the app
 * while the user is in the payment app.
 */
export function usePaymentDoubt(orderNumber: string) {
  const isInDoubt = ref(stored().some(isOf(orderNumber)))
  function keep(at?: number): void {
    isInDoubt.value = at !== undefined
    const others = stored().filter((doubt) => !isOf(orderNumber)(doubt))
    setUserItem(key, at === undefined ? others : [...others, { orderNumber, at }])
  }
  return { isInDoubt, begin: () => keep(Date.now()), end: () => keep() }
}
