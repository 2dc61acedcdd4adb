import { computed, ref, watch } from 'vue'
import { userInfo } from '@/api/userInfo'
import { onEvent } from '@/common/events'
import { asUser } from '@/common/loginUtil'
import { postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'

/** An order on a page of its own. */
export function useOrder(orderId: string) {
  const detail = useLoaded(
    asUser(() => postShop(userInfo.orderDetail, { orderId })),
    { renewed: true },
  )

  /** The time to pay is over, and the shop has not said yet whether it has closed the order: somebody may have paid. */
  const isTimeOver = ref(false)
  watch(
    () => detail.answeredAt,
    () => (isTimeOver.value = false),
  )
  function countDownOver(): void {
    isTimeOver.value = true
    void detail.reload()
  }

  onEvent('PaySuccess', detail.reload) // the answer to a payment may come after its page was left

  return { detail, order: computed(() => detail.data?.order[0]), isTimeOver, countDownOver }
}
