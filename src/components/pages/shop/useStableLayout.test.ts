import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useStableLayout } from './useStableLayout'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [100, 3_000],
  [4_000, 12_000],
])('waits where the first answer has taken %d ms at most %d ms for the others', async (firstMs, patienceMs) => {
  const hasBegun = ref(false)
  const scope = effectScope()
  const isLayoutStable = scope.run(() =>
    useStableLayout(
      () => false,
      () => hasBegun.value,
    ),
  )
  vi.advanceTimersByTime(firstMs)
  hasBegun.value = true
  await nextTick()
  vi.advanceTimersByTime(patienceMs - 1)
  expect(isLayoutStable?.value).toBe(false)
  vi.advanceTimersByTime(1)
  expect(isLayoutStable?.value).toBe(true)
  scope.stop()
})
