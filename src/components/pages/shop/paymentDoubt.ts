import { ref } from 'vue'
import type { ShopOrderItem } from '@/api/shopOrder'
import { doubtsOf } from '@/common/doubts'

interface Payment {
  orderNumber: string
  /** Alipay or WeChat has told the buyer that they have paid. The shop may hear of it a minute later. */
  isReported?: boolean
}
const payments = doubtsOf<Payment>('payment')

/** The orders that may be paid without the shop's knowing it. */
export const ordersInDoubt = (): readonly string[] => payments.all().map(({ orderNumber }) => orderNumber)

/** The first of these orders that may be paid without both its buyer and the shop knowing it. */
export function findInDoubt(orders: readonly ShopOrderItem[]): ShopOrderItem | undefined {
  const begun = payments.all()
  return orders.find(({ OrderID, PayStatus }) =>
    begun.some(({ orderNumber, isReported }) => orderNumber === OrderID && !(isReported && PayStatus === 1)),
  )
}

/**
 * Whether somebody has begun to pay this order and the shop has not confirmed it. The phone keeps that: the system may close
 * the app while the user is in the payment app.
 */
export function usePaymentDoubt(orderNumber: string) {
  const begun = () => payments.all().filter((payment) => payment.orderNumber === orderNumber)
  const isInDoubt = ref(begun().length > 0)
  const refresh = (): boolean => (isInDoubt.value = begun().length > 0)

  return {
    isInDoubt,
    /** Another page of the order, or another tab, may have begun to pay it, or know the end. */
    refresh,
    /** Gives what takes this payment back once it was certainly not made; that says nothing of an earlier one. */
    begin(): () => void {
      const payment = payments.keep({ orderNumber })
      refresh()
      return () => {
        payments.drop(payment)
        refresh()
      }
    },
    /** The payment service has told the buyer that the order is paid. */
    report(): void {
      for (const payment of begun()) payments.keep({ ...payment, isReported: true })
    },
    /** The shop has confirmed that the order is paid. */
    end(): void {
      payments.drop(...begun())
      refresh()
    },
  }
}
