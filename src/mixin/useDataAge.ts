import { computed } from 'vue'
import { fnTime, formatTimeStamp } from '@/common/dateFormat'
import { useToday } from './useToday'

/** Something that the server has given, such as the `Loaded` of `useLoaded`. */
export interface Dated {
  /** When the server has given it; 0 if it has given nothing. */
  readonly answeredAt: number
  /** False after a later try has failed, or when something has changed that the data do not contain yet. */
  readonly isCurrent: boolean
  readonly status: string
  reload(): unknown
}

/**
 * Says when old data came from the server, such as "昨天 21:03". The text is empty if the data are of today and current, and
 * only then may they be shown as the present state.
 */
export function useDataAge(dated: () => Dated) {
  const today = useToday()

  return computed(() => {
    const { answeredAt, isCurrent } = dated()
    // `today` is read in any case, so that the words below change at midnight, too.
    const isPresent = formatTimeStamp(answeredAt, 'yyyy-MM-dd') === today.value && isCurrent
    return !answeredAt || isPresent ? '' : fnTime(formatTimeStamp(answeredAt, 'yyyy-MM-dd hh:mm:ss'))
  })
}
