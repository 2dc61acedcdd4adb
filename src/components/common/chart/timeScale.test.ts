/*
 * Checks which marks the time axis gets and how a range is put into words, with ranges that cross
 * a leap day and the turn of a year.
 */
import { expect, it } from 'vitest'
import { getTimeStamp } from '@/common/dateFormat'
import { rangeText, timeTicks } from './timeScale'

const range = (from: string, to: string) => [getTimeStamp(from), getTimeStamp(to)] as const

// The count decides the step: 24 hours over 5 marks ask for at least 4.8 hours, so 6 are taken. A
// mark before the range is dropped, as 02-28 00:00 is in the second case.
it.each([
  ['2024-03-04 00:00:00', '2024-03-05 00:00:00', 5, ['03-04', '06:00', '12:00', '18:00', '03-05']],
  ['2024-02-28 05:00:00', '2024-03-02 05:00:00', 4, ['02-29', '03-01', '03-02']],
  ['2023-11-20 00:00:00', '2024-03-05 00:00:00', 5, ['12月', '2024年', '2月', '3月']],
  ['2019-05-01 00:00:00', '2024-03-05 00:00:00', 5, ['2020年', '2021年', '2022年', '2023年', '2024年']],
])('marks round times from %s to %s', (from, to, count, labels) => {
  expect(timeTicks(range(from, to), count).map(({ label }) => label)).toEqual(labels)
})

// Each window has 20 days for 4 marks, so at least 5 days a step, which gives 7.
it('keeps its marks, Mondays, while the chart moves', () => {
  for (const day of ['01', '03', '05']) {
    const labels = timeTicks(range(`2024-02-${day} 00:00:00`, `2024-02-2${day[1]} 00:00:00`), 4).map(
      ({ label }) => label,
    )
    expect(labels).toEqual(['02-05', '02-12', '02-19'])
  }
})

it.each([
  ['2024-03-05 00:00:00', '2024-03-06 00:00:00', '2024-03-05'],
  ['2024-02-28 00:00:00', '2024-03-05 08:00:00', '2024-02-28 至 2024-03-05'],
  ['2023-12-30 00:00:00', '2024-01-02 08:00:00', '2023-12-30 至 2024-01-02'],
])('names the days from %s to %s', (from, to, text) => {
  expect(rangeText(range(from, to))).toBe(text)
})
