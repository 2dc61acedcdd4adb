import { computed, ref } from 'vue'
import { fnTime, formatTimeStamp, getCurrentDay } from '@/common/dateFormat'
import { onShow } from '@/platform/page'
import type { CardData } from './indexMixin'

/**
 * When a card's data came from the server, as "昨天 21:03"; empty while they are of today and the last try has brought them.
 * Only data without this text may pass for the present state.
 */
export function useDataAge(card: CardData<unknown>) {
  const currentDay = () => getCurrentDay('yyyy-MM-dd')
  const today = ref(currentDay())
  onShow(() => {
    today.value = currentDay()
  }) // the app may have lain in the background for a night

  return computed(() => {
    const { data, status, answeredAt } = card
    const isPresent = status === 'ready' && formatTimeStamp(answeredAt, 'yyyy-MM-dd') === today.value
    return data === undefined || isPresent ? '' : fnTime(formatTimeStamp(answeredAt, 'yyyy-MM-dd hh:mm:ss'))
  })
}
