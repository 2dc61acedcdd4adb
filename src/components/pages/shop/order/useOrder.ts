import { computed, ref, watch } from 'vue'
import { userInfo } from '@/api/userInfo'
import { postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { onShow } from '@/platform/page'

/** An order on a page of its own, asked for whenever the user sees that page: the screens above it may have changed it. */
export function useOrder(orderId: string) {
  const detail = useLoaded(() => postShop(userInfo.orderDetail, { orderId }), { auto: false })
  onShow(detail.reload)

  /** The time to pay is over, and the shop has not said yet whether it has closed the order: somebody may have paid. */
  const isTimeOver = ref(false)
  watch(
    () => detail.data,
    () => (isTimeOver.value = false),
  )
  function countDownOver(): void {
    isTimeOver.value = true
    void detail.reload()
  }

  return { detail, order: computed(() => detail.data?.order[0]), isTimeOver, countDownOver }
}
