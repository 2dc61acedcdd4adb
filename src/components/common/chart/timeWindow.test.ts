import { describe, expect, it } from 'vitest'
import type { TimeChart } from './chart'
import { atX, extentOf, frameOf, xOf } from './frame'
import { dayMs, type TimeRange } from './timeScale'
import { windowUnder } from './timeWindow'

const size = { width: 360, height: 280, em: 13 }
const noon = new Date(2024, 2, 4, 12).getTime()
const chart: TimeChart = { kind: 'time', series: [{ name: '血糖', readings: [{ at: noon, value: 5.6 }] }] }
const extent = extentOf(chart, size)

describe('a finger', () => {
  it('keeps its time beneath it: one moves the chart, two zoom it', () => {
    const whole: TimeRange = [noon - 100 * dayMs, noon + 100 * dayMs]
    const week = frameOf(chart, extent, size, [noon, noon + 7 * dayMs])
    const [at, later] = [atX(week, 150), atX(week, 200)]

    const moved = frameOf(chart, extent, size, windowUnder(week, [{ x: 110, at }], whole))
    expect(xOf(moved, at)).toBeCloseTo(110)
    expect(moved.x[1] - moved.x[0]).toBeCloseTo(7 * dayMs)

    const zoomed = frameOf(
      chart,
      extent,
      size,
      windowUnder(
        week,
        [
          { x: 100, at },
          { x: 300, at: later },
        ],
        whole,
      ),
    )
    expect([xOf(zoomed, at), xOf(zoomed, later)].map(Math.round)).toEqual([100, 300])
  })

  it('cannot leave the time of the chart', () => {
    const whole: TimeRange = [noon, noon + 10 * dayMs]
    const week = frameOf(chart, extent, size, [noon, noon + 7 * dayMs])
    expect(windowUnder(week, [{ x: 3000, at: noon }], whole)).toEqual([noon, noon + 7 * dayMs])
    expect(
      windowUnder(
        week,
        [
          { x: 100, at: noon },
          { x: 101, at: noon + 7 * dayMs },
        ],
        whole,
      ),
    ).toEqual(whole)
  })
})
