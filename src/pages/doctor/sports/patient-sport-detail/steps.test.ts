/*
 * Checks the distance worked out from a step count, and the order and gaps of the step chart.
 */
import { expect, it } from 'vitest'
import { distanceKm, stepsChart } from './steps'

// 12345 steps of 0.8 m are 9.876 km, written 9.88.
it.each([
  ['12345', '9.88'],
  ['0', '0.00'],
  ['', '--'],
  [undefined, '--'],
])('%s steps are %s km', (steps, km) => {
  expect(distanceKm(steps)).toBe(km)
})

it('begins with the oldest day and leaves out none', () => {
  const chart = stepsChart([
    { ymd: '03-05', num: '8000' },
    { ymd: '03-04', num: '' },
    { ymd: '03-03', num: '6000' },
  ])
  expect(chart).toMatchObject({ categories: ['03-03', '03-04', '03-05'], series: [{ values: [6000, null, 8000] }] })
})
