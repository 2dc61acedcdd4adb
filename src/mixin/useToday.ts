import { computed, type Ref, ref } from 'vue'
import { getCurrentDay, getCurrentServerDay, getServerTimeStamp } from '@/common/dateFormat'
import { onAppShow } from '@/platform/runtime'

/** The day that it is, "2024-03-05", for what is drawn with words such as "今天". */
export const useToday = dayOf(
  () => getCurrentDay('yyyy-MM-dd'),
  () => new Date().setHours(24, 0, 0, 0) - Date.now(),
)

/** The same for what the servers count by days, by their own clock, wherever the phone is. */
export const useServerDay = dayOf(
  () => getCurrentServerDay('yyyy-MM-dd'),
  () => getServerTimeStamp(getCurrentServerDay('yyyy-MM-dd 24:00:00')) - Date.now(),
)

/** The day that the user has chosen; until he has, it is today, also after midnight. */
export function useChosenDay(): Ref<string> {
  const today = useToday()
  const chosen = ref('')
  return computed({ get: () => chosen.value || today.value, set: (day) => (chosen.value = day) })
}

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
