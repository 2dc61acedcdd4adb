/*
 * Checks the chart descriptions made from blood-pressure records and statistics, without drawing
 * them. The cases centre on what must not look like a measurement: a missing value, a share of no
 * readings, and the pressure of somebody other than the patient.
 */
import { expect, it } from 'vitest'
import type { BloodPressureRecord, BloodPressureStatistics } from '@/api/bloodPressure'
import { legendOf } from '@/components/common/chart/marks'
import { heartRateCurve, pressureCurve, totalRing, verdictShares } from './pressureCharts'

// One of 3 readings is 33.33 per cent after rounding. A total of 0 gives no share rather than a
// division by zero, and an unknown count leaves only its own share open.
it.each([
  [{ total: 3, totalNormal: 1, totalHigh: 2, totalLow: 0 }, [33.33, 66.67, 0]],
  [{ total: 2, totalNormal: 1, totalHigh: 1, totalLow: 0 }, [50, 50, 0]],
  [{ total: 8, totalNormal: 7, totalHigh: 0, totalLow: 1 }, [87.5, 0, 12.5]],
  [{ total: 0, totalNormal: 0, totalHigh: 0, totalLow: 0 }, [undefined, undefined, undefined]],
  [{ total: 4, totalNormal: undefined, totalHigh: 1, totalLow: 1 }, [undefined, 25, 25]],
])('%o has these shares of normal, high and low readings', (counts, shares) => {
  expect(verdictShares(counts as BloodPressureStatistics).map(({ percent }) => percent)).toEqual(shares)
})

// The rest fills the ring up to 100 and never falls below 0, so 240 readings simply close it.
it.each([
  [0, 100],
  [99, 1],
  [100, 0],
  [240, 0],
])('the ring of %s readings leaves %s', (total, rest) => {
  expect(totalRing(total).slices.map(({ value }) => value)).toEqual([total, rest])
})

// A value of 0 stands for no measurement and becomes null.
it('systolic pressure comes first, and a missing value leaves a gap', () => {
  const records = [{ pressureTime: '2024-03-05 07:00:00', high: 128, low: 0, selfPressure: true }]
  expect(
    pressureCurve(records as BloodPressureRecord[]).series.map(({ name, readings }) => [name, readings[0]?.value]),
  ).toEqual([
    ['高压', 128],
    ['低压', null],
  ])
})

// All four series keep one place per record, with null where the reading belongs to the other
// person. In the test above, which has no such reading, the extra series are absent.
it("a husband's pressure stands beside the curve under its own name", () => {
  const records = [
    { pressureTime: '2024-03-05 07:00:00', high: 128, low: 82, selfPressure: true },
    { pressureTime: '2024-03-05 07:05:00', high: 205, low: 125, selfPressure: false },
  ]
  const { series } = pressureCurve(records as BloodPressureRecord[])
  expect(series.map(({ name, sign, readings }) => [name, sign, ...readings.map(({ value }) => value)])).toEqual([
    ['高压', 'circle', 128, null],
    ['非本人高压', 'cross', null, 205],
    ['低压', 'square', 82, null],
    ['非本人低压', 'cross', null, 125],
  ])
})

// Even without records each measure keeps its series, so the legends can be compared on empty
// charts.
it('no two measures have the same colour or shape, though the pulse has a chart of its own', () => {
  const keys = [...legendOf(pressureCurve([])), ...legendOf(heartRateCurve([]))]
  expect(keys.map(({ name, shape }) => [name, shape])).toEqual([
    ['高压', 'circle'],
    ['低压', 'square'],
    ['心率', 'diamond'],
  ])
  expect(new Set(keys.map(({ color }) => color)).size).toBe(3)
})
