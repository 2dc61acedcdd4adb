/*
 * Drives the countdown with fake timers inside an effect scope that stands for a screen.
 */
import { effectScope } from 'vue'
import { expect, it, vi } from 'vitest'
import { useCountDown } from './useCountDown'

it('shows 60 at once and 0 for a second, can start again, and ends with its screen', () => {
  vi.useFakeTimers()
  const screen = effectScope()
  const { isCountDown, countDownText, startCountDown } = screen.run(useCountDown) as ReturnType<typeof useCountDown>
  const after = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1_000)
    return [isCountDown.value, countDownText.value]
  }
  expect(after(5)).toEqual([false, 60])
  startCountDown()
  // The steps add up to 61 seconds: tick 60 shows 0, and tick 61 ends the countdown.
  expect([after(0), after(1), after(59), after(0.999), after(0.001)]).toEqual([
    [true, 60],
    [true, 59],
    [true, 0],
    [true, 0],
    [false, 0],
  ])
  startCountDown()
  expect(after(0)).toEqual([true, 60])
  vi.setSystemTime(Date.now() + 50_000) // time that the user spends in another app
  // One tick, but 51 seconds by the clock: min(60 - 1, 60 - 51) = 9.
  expect(after(1)).toEqual([true, 9])
  screen.stop()
  expect(vi.getTimerCount()).toBe(0)
})
