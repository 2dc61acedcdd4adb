import { computed } from 'vue'
import { fnTime, formatTimeStamp } from '@/common/dateFormat'
import { useToday } from './useToday'

/** Something that the server has given, such as the `Loaded` of `useLoaded`. */
export interface Dated {
  /** When; 0: there is nothing. */
  readonly answeredAt: number
  /** Neither a later try that has failed nor a change elsewhere speaks against it. */
  readonly isCurrent: boolean
  readonly status: string
  reload(): unknown
}

/**
 * When what is shown came from the server, as "昨天 21:03"; empty while it is of today and nothing speaks against it. Only
 * data without this text may pass for the present state.
 */
export function useDataAge(dated: () => Dated) {
  const today = useToday()

  return computed(() => {
    const { answeredAt, isCurrent } = dated()
    // The day is asked first: the words below depend on it, too.
    const isPresent = formatTimeStamp(answeredAt, 'yyyy-MM-dd') === today.value && isCurrent
    return !answeredAt || isPresent ? '' : fnTime(formatTimeStamp(answeredAt, 'yyyy-MM-dd hh:mm:ss'))
  })
}
