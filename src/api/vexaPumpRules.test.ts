/*
 * Pins how boluses and basal rates are assigned to the hours of a day, and how numeric codes
 * become Chinese names with a fallback for unknown ones.
 */
import { expect, it } from 'vitest'
import { filterLargeDoseData, getModeName, getWarningStateName, hourlyRates } from './vexaPumpRules'

it.each([
  ['00:00', 0],
  ['05:00', 5],
  ['05:30', 5],
  ['23:00', 23],
  ['23:59', 23],
])('puts a bolus at %s into the hour %s alone', (time, hour) => {
  const points = filterLargeDoseData([{ time: `2024-03-05 ${time}`, dosage: '5.25' }], '2024-03-05')
  expect(points).toEqual([{ hour, dose: 5.25, time }])
})

// Only the hour is compared in sorting, so 12:40 stays before 12:10 as in the input.
it('keeps two boluses of an hour apart and leaves out other days and unreadable doses', () => {
  const points = filterLargeDoseData(
    [
      { time: '2024-03-05 12:40', dosage: '0.05' },
      { time: '2024-03-04 12:10', dosage: '6.00' },
      { time: '2024-03-05 12:10', dosage: '4.00' },
      { time: '2024-03-05 12:20', dosage: '' },
    ],
    '2024-03-05',
  )
  expect(points.map(({ dose }) => dose)).toEqual([0.05, 4])
})

it('keeps each basal rate in its own hour where the list leaves hours out', () => {
  const rates = hourlyRates([
    { time: '00:00', rate: '0.0' },
    { time: '03:00', rate: '1.2' },
    { time: '23:00', rate: '' },
  ])
  // A rate of 0 must survive as a number; null is kept for hours that are absent or have an empty
  // rate.
  expect([rates.length, rates.slice(0, 4), rates.at(-1)]).toEqual([24, [0, null, null, 1.2], null])
})

it('reads the codes of the pump', () => {
  expect(['01', '2', 3, '04', ''].map(getModeName)).toEqual(['常规', '方波', '双波', '未知', '未知'])
  // Codes go through `Number`, so "01" and 1 match, while "0A" becomes NaN and gets the fallback.
  expect(['01', 2, '03', '4', '07', '0A'].map(getWarningStateName)).toEqual([
    '阻塞',
    '电尽',
    '药尽',
    '错误',
    '电池错误',
    '未知',
  ])
})
