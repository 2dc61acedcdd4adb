import { computed } from 'vue'
import { campaignRatio, checkoutEndpoints } from '@/api/checkout'
import { formatPrice, type Yuan } from '@/api/priceUtil'
import { payEndpoints } from '@/api/shopPay'
import { RequestFailure } from '@/common/failure'
import { getShop, postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'

/** The shop's numbers for an order of which nothing is to be paid any more. */
const nothingDue = [1001, 24_000]

/** What is due for an order; null once nothing is. */
export async function amountDue(orderId: string): Promise<Yuan | null> {
  try {
    const due = await postShop(payEndpoints.GetPayOrderInfo, { orderId })
    return Number(due) === 0 ? null : due
  } catch (failure) {
    if (failure instanceof RequestFailure && nothingDue.includes(failure.code ?? 0)) return null
    throw failure
  }
}

/** What an order costs, and what less while paying at once or through a friend is rewarded. */
export function useAmountDue(orderId: string, onNothingDue: () => void) {
  const totalCash = useLoaded(async () => {
    const due = await amountDue(orderId)
    if (due === null) onNothingDue()
    return { due: due ?? 0 }
  })
  const friendRatio = useLoaded(async () => campaignRatio(await getShop(payEndpoints.GetOrderPayAnotherSet)))
  const payRatio = useLoaded(async () => campaignRatio(await getShop(checkoutEndpoints.GetPayDiscount)))

  const due = computed(() => totalCash.data?.due)
  const discounted = computed(() =>
    payRatio.data && due.value !== undefined ? formatPrice(Number(due.value) * payRatio.data) : undefined,
  )
  /** What the buyer pays in the end. */
  const charged = computed(() => (payRatio.data !== 1 && discounted.value) || (due.value ?? 0))

  return { totalCash, due, discounted, charged, friendRatio }
}
