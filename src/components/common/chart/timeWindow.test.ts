/*
 * Checks the arithmetic that turns fingers into a window of time, and the window with which a
 * movable chart opens. Times are written as days from one fixed midnight, so the expected windows
 * can be worked out by hand.
 */
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { dayMs, type TimeRange } from './timeScale'
import { openingWindow, windowUnder } from './timeWindow'

const start = new Date(2024, 2, 4).getTime()
const days = (from: number, to: number): TimeRange => [start + from * dayMs, start + to * dayMs]
const finger = (x: number, day: number) => ({ x, at: start + day * dayMs })

// With one finger the length stays: day 3 at half of 8 days starts the window at 3 - 4 = -1. Two
// fingers set it: 2 days over half the width make 4, from 3 - 0.25 * 4 = 2. On one place the
// division gives Infinity, so the old length is kept.
describe('a finger', () => {
  it.each([
    ['one moves the chart', [finger(0.5, 3)], days(-1, 7)],
    ['two zoom it', [finger(0.25, 3), finger(0.75, 5)], days(2, 6)],
    ['two on one place only move it', [finger(0.5, 3), finger(0.5, 5)], days(-1, 7)],
  ])('keeps its time beneath it: %s', (_, fingers, shown) => {
    expect(windowUnder(days(0, 8), fingers, days(-100, 100))).toEqual(shown)
  })

  // The second case asks for 7 / 0.001 = 7000 days and is cut to the 10 there are.
  it.each([
    ['moves', [finger(9, 0)], days(0, 7)],
    ['zooms', [finger(0.3, 0), finger(0.301, 7)], days(0, 10)],
  ])('cannot leave the time of the chart when it %s', (_, fingers, shown) => {
    expect(windowUnder(days(0, 7), fingers, days(0, 10))).toEqual(shown)
  })
})

// Both weeks contain a change of the clocks. Going back 7 * 24 hours would miss midnight by an
// hour: 23:00 on 25 March, or 01:00 on 22 October.
it.each(['2024-04-02', '2024-10-29'])('a chart up to %s opens on whole days also where clocks have changed', (end) => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  onTestFinished(() => void vi.unstubAllEnvs())
  // A day below 1 is allowed: setDate then counts back into the month before.
  const midnight = (daysBefore: number) => new Date(`${end}T00:00`).setDate(Number(end.slice(-2)) - daysBefore)
  const chart = { kind: 'time', movableDays: 7, series: [] } as const
  expect(openingWindow(chart, [midnight(30), midnight(0)])).toEqual([midnight(7), midnight(0)])
})
