import { computed, ref } from 'vue'
import { fnTime, formatTimeStamp, getCurrentDay } from '@/common/dateFormat'
import { onAppShow } from '@/platform/runtime'

/** Something that the server has given, such as the `Loaded` of `useLoaded`. */
export interface Dated {
  /** When; 0: there is nothing. */
  readonly answeredAt: number
  /** Neither a later try that has failed nor a change elsewhere speaks against it. */
  readonly isCurrent: boolean
  readonly status: string
  reload(): unknown
}

const currentDay = () => getCurrentDay('yyyy-MM-dd')
const today = ref('')
let isFollowed = false

/** The app may lie in the background for a night. */
function followDay(): void {
  today.value = currentDay()
  if (!isFollowed) onAppShow(followDay)
  isFollowed = true
}

/**
 * When what is shown came from the server, as "昨天 21:03"; empty while it is of today and nothing speaks against it. Only
 * data without this text may pass for the present state.
 */
export function useDataAge(dated: () => Dated) {
  followDay()

  return computed(() => {
    const { answeredAt, isCurrent } = dated()
    const isPresent = isCurrent && formatTimeStamp(answeredAt, 'yyyy-MM-dd') === today.value
    return !answeredAt || isPresent ? '' : fnTime(formatTimeStamp(answeredAt, 'yyyy-MM-dd hh:mm:ss'))
  })
}
