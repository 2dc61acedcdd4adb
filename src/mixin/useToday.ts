import { computed, type Ref, ref } from 'vue'
import { getCurrentDay, getCurrentServerDay, getServerTimeStamp } from '@/common/dateFormat'
import { onAppShow } from '@/platform/runtime'

/** Today's date, "2024-03-05", which changes at midnight. For what is shown with words such as "今天". */
export const useToday = dayOf(
  () => getCurrentDay('yyyy-MM-dd'),
  () => new Date().setHours(24, 0, 0, 0) - Date.now(),
)

/** Today's date by the servers' clock, wherever the phone is. For what the servers count by days. */
export const useServerDay = dayOf(
  () => getCurrentServerDay('yyyy-MM-dd'),
  () => getServerTimeStamp(getCurrentServerDay('yyyy-MM-dd 24:00:00')) - Date.now(),
)

/** The day that the user has chosen. Until then it is today, also after midnight. */
export function useChosenDay(): Ref<string> {
  const today = useToday()
  const chosen = ref('')
  return computed({ get: () => chosen.value || today.value, set: (day) => (chosen.value = day) })
}

function dayOf(now: () => string, msToMidnight: () => number): () => Readonly<Ref<string>> {
  const day = ref('')
  let midnight: ReturnType<typeof setTimeout> | undefined

  /** Runs at midnight. Timers stand still while the app is in the background, so it also runs when the app comes back. */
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
