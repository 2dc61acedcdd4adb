import { type Ref, ref } from 'vue'
import { getCurrentDay } from '@/common/dateFormat'
import { onAppShow } from '@/platform/runtime'

const chinaAheadMs = 8 * 3_600_000
const chinaTime = () => new Date(Date.now() + chinaAheadMs)

/** The day that it is, "2024-03-05", for what is drawn with words such as "今天". */
export const useToday = dayOf(
  () => getCurrentDay('yyyy-MM-dd'),
  () => new Date().setHours(24, 0, 0, 0) - Date.now(),
)

/** The same for what the servers count by days, which are China's, wherever the phone is. */
export const useServerDay = dayOf(
  () => chinaTime().toISOString().slice(0, 10),
  () => chinaTime().setUTCHours(24, 0, 0, 0) - chinaTime().getTime(),
)

function dayOf(now: () => string, msToMidnight: () => number): () => Readonly<Ref<string>> {
  const day = ref('')
  let midnight: ReturnType<typeof setTimeout> | undefined

  /** Midnight passes in front of the user, or while the app lies in the background and its timers stand still. */
  function follow(): void {
    day.value = now()
    if (midnight === undefined) onAppShow(follow)
    clearTimeout(midnight)
    midnight = setTimeout(follow, msToMidnight())
  }

  return () => {
    follow()
    return day
  }
}
