import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import timeCountDown from './timeCountDown.vue'

beforeEach(() => vi.useFakeTimers({ now: new Date('2024-03-05T10:00:00.400+08:00') }))
afterEach(() => void vi.useRealTimers())

const countTo = (endDate: string) => mount(timeCountDown, { props: { endDate } })

it('counts down by the clock and says once that the time has run out', async () => {
  const counter = countTo('2024-03-05T10:00:05.900')
  await vi.advanceTimersByTimeAsync(100)
  expect(counter.text()).toBe('剩余支付时间 00:00:04.09')

  vi.setSystemTime(Date.now() + 3000) // the phone slept
  await vi.advanceTimersByTimeAsync(100)
  expect(counter.text()).toBe('剩余支付时间 00:00:01.08')

  await vi.advanceTimersByTimeAsync(1800)
  expect(counter.text()).toBe('剩余支付时间 00:00:00.00')
  expect(counter.emitted('countDownOver')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(5000)
  expect(counter.text()).toBe('')
  expect(counter.emitted('countDownOver')).toHaveLength(1)
})

it('shows hours beyond a day, and starts again with a new end', async () => {
  const counter = countTo('2024/03/07 10:00:00')
  await vi.advanceTimersByTimeAsync(100)
  expect(counter.text()).toContain('47:59:59.09')
  await counter.setProps({ endDate: '2024-03-05 10:30:00' })
  await vi.advanceTimersByTimeAsync(100)
  expect(counter.text()).toContain('00:29:59.09')
})

it.each(['2024-03-05 10:00:00', '2024-03-04 10:00:00', ''])(
  'neither shows nor reports the past end "%s"',
  async (end) => {
    const counter = countTo(end)
    await vi.advanceTimersByTimeAsync(1000)
    expect(counter.text()).toBe('')
    expect(counter.emitted('countDownOver')).toBeUndefined()
  },
)
