import { expect, it, vi } from 'vitest'
import { type Dated, useDataAge } from './useDataAge'

it('tells the age of data in the words of the day that it is, also right after midnight', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 23, 59) })
  const dated = (isCurrent: boolean): Dated => ({
    answeredAt: Date.now(),
    isCurrent,
    status: 'ready',
    reload: () => {},
  })
  const ages = [dated(true), dated(false)].map((data) => useDataAge(() => data))
  const read = () => ages.map((age) => age.value)
  expect(read()).toEqual(['', '今天 23:59'])
  vi.advanceTimersByTime(60_000)
  expect(read()).toEqual(['昨天 23:59', '昨天 23:59'])
  vi.advanceTimersByTime(24 * 3_600_000)
  expect(read()).toEqual(['前天 23:59', '前天 23:59'])
})
