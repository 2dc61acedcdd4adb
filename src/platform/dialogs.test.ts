/*
 * Shows a toast before or after the app is hidden and checks that its time runs only while the app
 * is visible.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { notices, showToast } from './dialogs'

const turn = (state: DocumentVisibilityState) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(state === 'hidden')
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  // Undoes the hidden state, which the next test would otherwise start with.
  turn('visible')
  vi.useRealTimers()
})

it.each([
  ['before a call comes', ['toast', 'hidden']],
  ['during a call', ['hidden', 'toast']],
])('keeps what is told %s until it could be read', (_, steps) => {
  for (const step of steps) step === 'toast' ? showToast('绑定失败') : turn('hidden')
  vi.advanceTimersByTime(60_000)
  turn('visible')
  expect(notices.toast).toBe('绑定失败')
  // The full 2000 ms start anew when the app is visible again.
  vi.advanceTimersByTime(2_000)
  expect(notices.toast).toBeUndefined()
})
