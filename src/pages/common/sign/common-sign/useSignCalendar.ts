import { computed, ref, watch } from 'vue'
import { signEndpoints } from '@/api/sign'
import { post } from '@/common/request'
import { isLogin } from '@/common/storage'
import { onEvent } from '@/common/events'
import { useLoaded } from '@/mixin/useLoaded'
import { type CalendarDay, monthFrom, monthGrid, monthOf } from './monthGrid'

/** One month with the days that the user has signed; `today` is a date of it, "2024-03-05". */
export function useSignCalendar(today: () => string) {
  const month = ref(monthOf(today()))
  const days = computed(() => monthGrid(month.value))
  const record = useLoaded(
    async (start): Promise<number[]> => (isLogin() ? post(signEndpoints.SignRecord, { start }) : []),
    {
      of: () => `${month.value.year}-${month.value.month}`,
      renewed: true,
    },
  )

  const isShown = (day: CalendarDay) => day.month === month.value.month
  const isToday = ({ year, month: number, day }: CalendarDay) =>
    today() === [year, ...[number, day].map((part) => String(part).padStart(2, '0'))].join('-')

  onEvent('SignInSuccess', () => void record.reload())
  watch(today, (next, before) => {
    const { year, month: number } = monthOf(before)
    if (month.value.year === year && month.value.month === number) month.value = monthOf(next)
  })

  return {
    month,
    days,
    record,
    isShown,
    isToday,
    isSigned: (day: CalendarDay) => isShown(day) && !!record.data?.includes(day.day),
    step(later: 1 | -1) {
      month.value = monthFrom(month.value, later)
    },
  }
}
