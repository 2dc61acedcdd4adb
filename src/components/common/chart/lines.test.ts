import { describe, expect, it } from 'vitest'
import type { Measured, Reading } from './chart'
import { inOrder, linePoints, thinned, within, type Point } from './lines'
import { hourMs } from './timeScale'

const reading = (hour: number, value: Measured): Reading => ({ at: hour * hourMs, value })
/** A line as text: "5 6 | 7" is broken after 6. */
const draw = (readings: Reading[], gapHours = 36): string =>
  linePoints(inOrder(readings), gapHours)
    .map(([, value]) => value ?? '|')
    .join(' ')

describe('the line through readings', () => {
  it.each<[string, Reading[], string]>([
    ['joins neighbours', [reading(0, 5), reading(12, 6), reading(48, 7)], '5 6 7'],
    ['breaks where nothing was measured for long', [reading(0, 5), reading(12, 6), reading(49, 7)], '5 6 | 7'],
    ['breaks at HIGH and LOW', [reading(0, 15), reading(4, 'HIGH'), reading(8, 14), reading(12, 'LOW')], '15 | 14 |'],
    [
      'passes over what is no reading',
      [reading(0, 5), reading(4, null), reading(8, NaN), reading(NaN, 9), reading(12, 6)],
      '5 6',
    ],
    ['follows the time, whatever the order', [reading(12, 6), reading(0, 5)], '5 6'],
  ])('%s', (_, readings, line) => {
    expect(draw(readings)).toBe(line)
  })

  it('is led into a shown part from outside', () => {
    const points: Point[] = [
      [0, 1],
      [10, 2],
      [20, 3],
      [30, 4],
      [40, 5],
    ]
    expect(within(points, [15, 30], 1).map(([x]) => x)).toEqual([10, 20, 30, 40])
    expect(within(points, [15, 30]).map(([x]) => x)).toEqual([20, 30])
  })

  it('keeps the extremes and gaps of a crowded line', () => {
    const crowd = Array.from({ length: 1000 }, (_, x): Point => [x, x === 333 ? 33 : x === 666 ? 1 : 7])
    crowd.splice(500, 1, [500, null])
    const thin = thinned(crowd, 100)
    expect(thin.length).toBeLessThan(50)
    expect(thin).toContainEqual([333, 33])
    expect(thin).toContainEqual([666, 1])
    expect(thin).toContainEqual([500, null])
    expect(thin.map(([x]) => x)).toEqual([...thin.map(([x]) => x)].sort((a, b) => a - b))
  })
})
