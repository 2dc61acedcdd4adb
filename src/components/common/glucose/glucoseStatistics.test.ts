/*
 * Checks the rounding of medals and how averages turn into columns.
 */
import { expect, it } from 'vitest'
import type { GlucosePeriodAverage } from '@/api/glucose'
import { averagesChart, medalCount } from './glucoseStatistics'

it.each([
  [0, 0],
  [9, 0],
  [10, 1],
  [29.9, 1],
  [30, 2],
  [50, 3],
  [70, 4],
  [90, 5],
  [100, 5],
])('%s per cent earn %s medals', (percent, medals) => {
  // Medals are rounded: 29.9 gives 1.495 and so 1, while 30 gives 1.5 and so 2.
  expect(medalCount(percent)).toBe(medals)
})

it('colours the averages by the mark of the server and draws none where nothing was measured', () => {
  const averages: GlucosePeriodAverage[] = [
    { Title: '凌晨', avgXtsz: 0, HL: '' },
    { Title: '早餐前', avgXtsz: 7.1, HL: '高' },
    { Title: '睡前', avgXtsz: 6.2, HL: '未知' },
  ]
  // The average 0 becomes null, and a judgement that is neither high nor low leaves its column
  // unmarked.
  expect(averagesChart(averages)).toMatchObject({
    categories: ['凌晨', '早餐前', '睡前'],
    series: [{ values: [null, 7.1, 6.2], marks: [undefined, 'high', undefined] }],
  })
})

it('writes an average with one decimal, as every glucose', () => {
  const [averages] = averagesChart([{ Title: '早餐前', avgXtsz: 7.1333, HL: '高' }]).series
  expect(averages?.shape === 'columns' && averages.label?.(7.1333)).toBe('7.1')
})
