/*
 * Checks how a position in pixels is turned back into a value or a slice. For the curve, the tests
 * convert times and values to pixels with the same frame that spotAt and entryAt use, so they hold
 * whatever margins the frame has; the ring is tested with plain pixel positions.
 */
import { describe, expect, it } from 'vitest'
import type { ShareChart, TimeChart } from './chart'
import { extentOf, frameOf, xOf, yOf } from './frame'
import { entryAt, spotAt } from './pick'
import { sliceAt } from './ring'
import { spotsOf } from './spots'
import { hourMs } from './timeScale'

const size = { width: 360, height: 280, em: 13 }
const noon = new Date(2024, 2, 4, 12).getTime()
const chart: TimeChart = {
  kind: 'time',
  scale: { min: 0, max: 33 },
  series: [
    {
      name: '血糖',
      readings: [
        { at: noon, value: 5.6 },
        { at: noon + 6 * hourMs, value: 'HIGH' },
      ],
    },
  ],
}
const frame = frameOf(chart, extentOf(chart, size), size)

describe('a finger', () => {
  it('picks the reading next to it in time, at any height, and nothing far from all', () => {
    const pick = (at: number, y: number) =>
      spotAt(chart, spotsOf(chart), frame, size, xOf(frame, at), y)?.entries[0]?.value
    expect(pick(noon + hourMs, 10)).toBe(5.6)
    expect(pick(noon + 5.5 * hourMs, 250)).toBe('HIGH')
    expect(pick(noon - 9 * hourMs, 100)).toBeUndefined()
  })

  it('means the nearer one of two values at one time', () => {
    const readings = [
      { at: noon, value: 12 },
      { at: noon, value: 3.1 },
    ]
    // Both readings share one time, so spotsOf puts them into one spot and entryAt must choose by
    // height: 11 is nearer to 12, and 5 is nearer to 3.1.
    const [spot] = spotsOf({ ...chart, series: [{ name: '血糖', readings }] })
    expect([11, 5].map((value) => spot && entryAt(spot, frame, yOf(frame, value))?.value)).toEqual([12, 3.1])
  })

  it.each([
    ['at the top right', 190, 25, 0],
    ['at the bottom left', 112, 233, 1],
    ['on what is left of the whole', 87, 72, undefined],
    ['in the middle', 180, 140, undefined],
    ['outside', 10, 10, undefined],
  ])('touches a slice %s', (_, x, y, slice) => {
    // Without labels the ring has its centre at 180, 140, an outer radius of 280 * 0.48 = 134.4
    // and an inner one of about 96.8. The point 112, 233 is about 115 from the centre at 0.60 of a
    // turn, within the share of b from 0.5 to 0.7.
    const ring: ShareChart = {
      kind: 'ring',
      slices: [
        { name: 'a', value: 50 },
        { name: 'b', value: 20 },
        { name: 'c', value: 30, color: 'rest' },
      ],
    }
    expect(sliceAt(ring, size, x, y)).toBe(slice)
  })
})
