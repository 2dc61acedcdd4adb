import { computed } from 'vue'
import { campaignRatio, checkoutEndpoints } from '@/api/checkout'
import { formatPrice } from '@/api/priceUtil'
import { payEndpoints } from '@/api/shopPay'
import { getShop } from '@/common/request'
import { amountDue } from '@/components/pages/shop/amountDue'
import { useLoaded } from '@/mixin/useLoaded'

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
