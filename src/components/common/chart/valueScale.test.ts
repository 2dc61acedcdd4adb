/*
 * Checks how a scale finds its ends and lines from values, given limits and target ranges, where
 * HIGH and LOW are placed, and how a value is written with its unit. The values pass through
 * valueRange first, and levelOf then needs the range that it returned.
 */
import { describe, expect, it } from 'vitest'
import type { Measured, Scale } from './chart'
import { levelOf, valueRange, valueText } from './valueScale'

describe('the scale', () => {
  // The given step holds while it makes at most 12 steps. With 9000 it would make thousands, so a
  // quarter of the span, 2250, is rounded up to 5000. For 70.9 to 72.4 a quarter is 0.375, which
  // becomes 0.5.
  it.each<[string, Measured[], Scale, { from: number; to: number; ticks: number[] }]>([
    ['keeps to its given ends', [5, 9], { min: 1, max: 33, step: 10 }, { from: 1, to: 33, ticks: [10, 20, 30] }],
    [
      'widens for a value beyond them',
      [5, 41],
      { min: 0, max: 33, step: 20 },
      { from: 0, to: 60, ticks: [0, 20, 40, 60] },
    ],
    [
      'has few lines also for a value far beyond them',
      [5, 9000],
      { min: 0, max: 10, step: 1 },
      { from: 0, to: 10_000, ticks: [0, 5000, 10_000] },
    ],
    ['finds round ends of its own', [70.9, 72.4], {}, { from: 70.5, to: 72.5, ticks: [70.5, 71, 71.5, 72, 72.5] }],
    ['has room for its target range', [5], { bands: [{ from: 4, to: 8 }] }, { from: 4, to: 8, ticks: [4, 5, 6, 7, 8] }],
    ['tells no numbers without any', ['HIGH', null], {}, { from: 0, to: 1, ticks: [] }],
  ])('%s', (_, values, scale, expected) => {
    // Compares just the scale and its lines; the ends of the drawing, which HIGH moves in the last
    // case, are left out.
    expect(valueRange(values, scale)).toMatchObject(expected)
  })

  it('begins columns at zero', () => {
    expect(valueRange([62, 71], {}, { fromZero: true }).from).toBe(0)
  })

  it('has places for HIGH and LOW that are no numbers of the scale', () => {
    // Each lane is 32 * 0.13 / 0.74, about 5.6 high, and its reading stands in the middle: HIGH
    // near 35.8, LOW near -1.8.
    const range = valueRange([5, 'HIGH', 'LOW'], { min: 1, max: 33 })
    expect(levelOf('HIGH', range)).toBeGreaterThan(33)
    expect(levelOf('LOW', range)).toBeLessThan(1)
    expect(levelOf(null, range)).toBeNull()
  })
})

// A unit that the format has already written is not added again, as with 62.50%.
it.each<[Measured, Scale, string]>([
  [5.6, { unit: 'mmol/L' }, '5.6 mmol/L'],
  [5, { unit: 'mmol/L', format: (value) => value.toFixed(1) }, '5.0 mmol/L'],
  [0.1 + 0.2, {}, '0.3'],
  [62.5, { unit: '%', format: (value) => `${value.toFixed(2)}%` }, '62.50%'],
  ['HIGH', { unit: 'mmol/L' }, 'HIGH'],
  [5, { unit: 'mmol/L', decimals: 1 }, '5.0 mmol/L'],
  [null, { unit: 'mmol/L' }, '--'],
])('writes %s as it is meant', (value, scale, text) => {
  expect(valueText(value, scale)).toBe(text)
})
