import { type Ref, ref } from 'vue'
import { getCurrentDay } from '@/common/dateFormat'
import { onAppShow } from '@/platform/runtime'

const today = ref('')
let midnight: ReturnType<typeof setTimeout> | undefined

/** Midnight passes in front of the user, or while the app lies in the background and its timers stand still. */
function followDay(): void {
  today.value = getCurrentDay('yyyy-MM-dd')
  if (midnight === undefined) onAppShow(followDay)
  clearTimeout(midnight)
  midnight = setTimeout(followDay, new Date().setHours(24, 0, 0, 0) - Date.now())
}

/** The day that it is, "2024-03-05", for what is drawn with words such as "今天". */
export function useToday(): Readonly<Ref<string>> {
  followDay()
  return today
}
