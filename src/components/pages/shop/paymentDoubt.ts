import { ref } from 'vue'
import { doubtsOf } from '@/common/doubts'

const payments = doubtsOf<{ orderNumber: string }>('payment')

/** The orders of which nobody knows whether they are paid. */
export const ordersInDoubt = (): readonly string[] => payments.all().map(({ orderNumber }) => orderNumber)

/**
 * Whether somebody has begun to pay this order and nobody knows the end. The phone keeps that: the system may close the app
 * while the user is in the payment app.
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
    end(): void {
      payments.drop(...begun())
      refresh()
    },
  }
}
