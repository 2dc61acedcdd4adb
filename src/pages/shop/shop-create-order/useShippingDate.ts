import { ref } from 'vue'
import { formatToDay, getCurrentDay } from '@/common/dateFormat'
import type { Basket } from '@/components/pages/shop/basket'
import type { Ask } from './useQuestions'

/** Sold before they are made: everybody gets them on the same day. */
const fixedDeliverytimeProductIds = [149, 265]

/** When the order is sent, where the buyer may choose that. An empty `deliverTime` is at once. */
export function useShippingDate({ first, lines, isShopCart }: Basket, ask: Ask) {
  const today = getCurrentDay('yyyy-MM-dd')
  const lastDay = formatToDay(first.Deliverytime ?? '')
  // Without a readable day in the future, the product is sent at once.
  const isDeliveryTime = !isShopCart && first.IsDeliveryTime === 1 && lastDay > today
  const isFixed = isDeliveryTime && lines.some(({ ProId }) => fixedDeliverytimeProductIds.includes(ProId))
  const deliverTime = ref(isFixed ? lastDay : '')

  if (isFixed)
    void ask({ title: '延迟发货', content: `您好，该商品为预售商品，发货时间是${lastDay}`, showCancel: false })

  return {
    isDeliveryTime,
    isFixed,
    today,
    lastDay,
    deliverTime,
    datetimePickerChange(day: string): void {
      deliverTime.value = day === today ? '' : day
    },
  }
}
