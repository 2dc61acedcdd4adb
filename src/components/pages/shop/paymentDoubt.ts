import { ref } from 'vue'
import { getItem, setUserItem } from '@/common/storage'

const key = 'payment in doubt'
const keptForMs = 86_400_000

interface Doubt {
  orderNumber: string
  at: number
}

function stored(): Doubt | undefined {
  const doubt = getItem(key) as Doubt | ''
  return doubt && Date.now() - doubt.at < keptForMs ? doubt : undefined
}

/**
 * Whether somebody has begun to pay this order and nobody knows the end. The phone keeps that: the system may close the app
 * while the user is in the payment app.
 */
export function usePaymentDoubt(orderNumber: string) {
  const isInDoubt = ref(stored()?.orderNumber === orderNumber)
  return {
    isInDoubt,
    begin(): void {
      isInDoubt.value = true
      setUserItem(key, { orderNumber, at: Date.now() } satisfies Doubt)
    },
    end(): void {
      isInDoubt.value = false
      if (stored()?.orderNumber === orderNumber) setUserItem(key, undefined)
    },
  }
}
