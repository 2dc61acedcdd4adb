import { ref } from 'vue'
import { useLoaded } from '@/mixin/useLoaded'
import { type DayRange, daysOf } from './readings'

/**
 * What a server tells of some days, which `DayRangeChoice` lets the user choose; a week at first.
 *
 *     const { range, loaded } = useDayRange((days) => getNew(bloodPressureEndpoints.getBRStatistic, { bbsid, ...days }))
 *     <DayRangeChoice v-model="range" @again="loaded.reload" />
 */
export function useDayRange<Answer>(load: (days: ReturnType<typeof daysOf>) => Promise<Answer>) {
  const range = ref<DayRange>('七天')
  const loaded = useLoaded((chosen: DayRange) => load(daysOf(chosen)), { of: () => range.value, isEmpty: () => false })
  return { range, loaded }
}
