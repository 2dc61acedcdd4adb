import { describe, expect, it } from 'vitest'
import { dayMs, type TimeRange } from './timeScale'
import { windowUnder } from './timeWindow'

const start = new Date(2024, 2, 4).getTime()
const days = (from: number, to: number): TimeRange => [start + from * dayMs, start + to * dayMs]
const finger = (x: number, day: number) => ({ x, at: start + day * dayMs })

describe('a finger', () => {
  it.each([
    ['one moves the chart', [finger(0.5, 3)], days(-1, 7)],
    ['two zoom it', [finger(0.25, 3), finger(0.75, 5)], days(2, 6)],
    ['two on one place only move it', [finger(0.5, 3), finger(0.5, 5)], days(-1, 7)],
  ])('keeps its time beneath it: %s', (_, fingers, shown) => {
    expect(windowUnder(days(0, 8), fingers, days(-100, 100))).toEqual(shown)
  })

  it.each([
    ['moves', [finger(9, 0)], days(0, 7)],
    ['zooms', [finger(0.3, 0), finger(0.301, 7)], days(0, 10)],
  ])('cannot leave the time of the chart when it %s', (_, fingers, shown) => {
    expect(windowUnder(days(0, 7), fingers, days(0, 10))).toEqual(shown)
  })
})
