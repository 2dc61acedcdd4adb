import { computed, onScopeDispose } from 'vue'
import { checkoutEndpoints } from '@/api/checkout'
import { formatPrice } from '@/api/priceUtil'
import { payEndpoints } from '@/api/shopPay'
import { getShop } from '@/common/request'
import { amountDue } from '@/components/pages/shop/amountDue'
import { useCampaign } from '@/components/pages/shop/useCampaign'
import { useLoaded } from '@/mixin/useLoaded'
import { afterLoads } from '@/mixin/useSeenAgain'

/** What an order costs, and what the buyer or a friend pays while a campaign makes it cheaper. */
export function useAmountDue(orderNumber: string, onNothingDue: () => void) {
  const totalCash = useLoaded(
    async () => {
      const due = await amountDue(orderNumber)
      if (due === null) onNothingDue()
      return { due: due ?? 0 }
    },
    { renewed: true },
  )
  const hasLeft = new Promise<void>((resolve) => onScopeDispose(resolve))
  /** Ends once the shop has said what is due, or that it does not know, or the buyer has left. */
  const answered = (): Promise<unknown> =>
    Promise.race([
      hasLeft,
      totalCash.status === 'failed'
        ? totalCash.reload()
        : new Promise<void>((resolve) => afterLoads([totalCash], resolve)),
    ])
  const friendRatio = useCampaign(() => getShop(payEndpoints.GetOrderPayAnotherSet))
  const payRatio = useCampaign(() => getShop(checkoutEndpoints.GetPayDiscount))

  const due = computed(() => totalCash.data?.due)
  /** What is really paid while the shop takes less from everybody. The words 总价再打九折 are agreed for any ratio. */
  const discounted = computed(() =>
    payRatio.value && due.value !== undefined ? formatPrice(Number(due.value) * payRatio.value) : undefined,
  )
  /** What the buyer pays in the end, if the shop has said it. */
  const charged = computed(() => (payRatio.value !== 1 && discounted.value) || due.value)

  return { totalCash, answered, due, discounted, charged, friendRatio }
}
