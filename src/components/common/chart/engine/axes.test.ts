/*
 * Checks the ECharts option for a time chart without drawing it. `draw` takes plain values, one
 * for each hour, and returns the heights of the line and of the dots, which the tests compare.
 */
import { expect, it } from 'vitest'
import type { Measured, TimeChart } from '../chart'
import { hourMs } from '../timeScale'
import { drawerOf } from './axes'

const size = { width: 360, height: 280, em: 13 }
const look = { em: 13, font: 'sans-serif', isStill: true, token: (name: string) => name }
const start = new Date(2024, 2, 4).getTime()

function draw(values: readonly Measured[]) {
  const readings = values.map((value, index) => ({ at: start + index * hourMs, value }))
  const chart: TimeChart = { kind: 'time', scale: { min: 1, max: 33 }, series: [{ name: '血糖', readings }] }
  const option = drawerOf(chart, look)(size)
  const series = [option.series].flat()
  // The data are flat pairs of time and value, so the odd places hold the values. The ground is
  // also of type `line`, but its data are empty and add nothing.
  const heights = (type: string) =>
    series
      .filter((one) => one?.type === type)
      .flatMap((one) => [...((one?.data ?? []) as unknown as Float64Array)].filter((_, index) => index % 2))
  return { line: heights('line'), dots: heights('scatter') }
}

it('joins only what was measured, and shows HIGH and LOW outside the scale', () => {
  const { line, dots } = draw([5.6, 'HIGH', 7.1, 'LOW', 6])
  expect(line).toEqual([5.6, NaN, 7.1, NaN, 6])
  expect(dots).toEqual([5.6, expect.any(Number), 7.1, expect.any(Number), 6])
  expect(dots[1]).toBeGreaterThan(33)
  expect(dots[3]).toBeLessThan(1)
})

it('draws thousands of readings with far fewer points, the extremes among them', () => {
  // All other values lie between 5 and 11, so 31.4 is a single peak that thinning out could easily
  // lose.
  const values = Array.from({ length: 5000 }, (_, index) => (index === 2500 ? 31.4 : 5 + (index % 7)))
  const { line, dots } = draw(values)
  expect(line.length + dots.length).toBeLessThan(2500)
  expect(line).toContain(31.4)
  expect(dots).toContain(31.4)
})
