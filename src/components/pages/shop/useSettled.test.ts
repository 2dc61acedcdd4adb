import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useSettled } from './useSettled'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [100, 3_000],
  [4_000, 12_000],
])('waits where the first answer has taken %d ms at most %d ms for the others', async (firstMs, patienceMs) => {
  const hasBegun = ref(false)
  const scope = effectScope()
  const isSettled = scope.run(() =>
    useSettled(
      () => false,
      () => hasBegun.value,
    ),
  )
  vi.advanceTimersByTime(firstMs)
  hasBegun.value = true
  await nextTick()
  vi.advanceTimersByTime(patienceMs - 1)
  expect(isSettled?.value).toBe(false)
  vi.advanceTimersByTime(1)
  expect(isSettled?.value).toBe(true)
  scope.stop()
})
