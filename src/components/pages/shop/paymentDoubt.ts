import { ref } from 'vue'
import type { ShopOrderItem } from '@/api/shopOrder'
import { doubtsOf } from '@/common/doubts'

/** Somebody has begun to pay an order, and the shop has not confirmed it. */
interface Attempt {
  orderNumber: string
  /** Alipay or WeChat has told the buyer that they have paid. The shop may hear of it a minute later. */
  isReported?: boolean
}
const attempts = doubtsOf<Attempt>('payment')

/** The orders that may be paid without the shop's knowing it. */
export const ordersInDoubt = (): readonly string[] => attempts.all().map(({ orderNumber }) => orderNumber)

/** Finds an order that somebody has begun to pay, unless both the buyer and the shop know that it is paid. */
export function findInDoubt(orders: readonly ShopOrderItem[]): ShopOrderItem | undefined {
  const begun = attempts.all()
  return orders.find(({ OrderID, PayStatus }) =>
    begun.some(({ orderNumber, isReported }) => orderNumber === OrderID && !(isReported && PayStatus === 1)),
  )
}

/**
 * Whether somebody has begun to pay this order and the shop has not confirmed it. The phone keeps that: the system may close
 * the app while the user is in the payment app.
 */
export function usePaymentDoubt(orderNumber: string) {
  const ownAttempts = () => attempts.all().filter((attempt) => attempt.orderNumber === orderNumber)
  const isInDoubt = ref(ownAttempts().length > 0)
  const refresh = (): boolean => (isInDoubt.value = ownAttempts().length > 0)

  return {
    isInDoubt,
    /** Another page of the order, or another tab, may have begun to pay it, or know the end. */
    refresh,
    /**
     * To be called before the payment app opens. The function that this gives removes the attempt again, once it has certainly
     * taken no money. Earlier attempts stay.
     */
    addAttempt(): () => void {
      const attempt = attempts.keep({ orderNumber })
      refresh()
      return () => {
        attempts.drop(attempt)
        refresh()
      }
    },
    /** The payment service has told the buyer that the order is paid. */
    reportPaid(): void {
      for (const attempt of ownAttempts()) attempts.keep({ ...attempt, isReported: true })
    },
    /** The shop has confirmed that the order is paid. */
    clear(): void {
      attempts.drop(...ownAttempts())
      refresh()
    },
  }
}
