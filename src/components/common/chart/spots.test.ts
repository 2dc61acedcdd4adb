/*
 * Checks the sentences that readAloud makes from a chart, both value by value and as a summary.
 * The times are built from local dates, as they are shown in local time, so the expected texts do
 * not depend on the time zone.
 */
import { describe, expect, it } from 'vitest'
import type { Chart, Reading } from './chart'
import { readAloud } from './spots'
import { dayMs, hourMs } from './timeScale'

const noon = new Date(2024, 2, 4, 12).getTime()

describe('the words for those who hear the chart', () => {
  it('tells few values one by one, with unit and judgement', () => {
    const readings: Reading[] = [
      { at: noon, value: 5.6, mark: 'normal' },
      { at: noon + 6 * hourMs, value: 'HIGH', mark: 'high', note: '晚餐前' },
    ]
    expect(readAloud({ kind: 'time', scale: { unit: 'mmol/L' }, series: [{ name: '血糖', readings }] })).toEqual([
      '2024-03-04 12:00：血糖 5.6 mmol/L 正常',
      '2024-03-04 18:00：血糖 HIGH 偏高 晚餐前',
    ])
  })

  it('outlines many', () => {
    // The readings run from newest to oldest, so the summary is right about the latest value only
    // if they are sorted first. Index 0 is the latest with 5, and index 59 is the oldest with 5 +
    // 5.9 = 10.9, on 5 January.
    const readings = Array.from({ length: 60 }, (_, index): Reading => ({
      at: noon - index * dayMs,
      value: index === 7 ? 'LOW' : 5 + index / 10,
    }))
    // Sixty spots are more than the 40 that are read one by one. LOW counts among the 60 but
    // cannot be the lowest value, as it is no number.
    expect(readAloud({ kind: 'time', series: [{ name: '血糖', readings }] })).toEqual([
      '2024-01-05 至 2024-03-04',
      '血糖：共60次，最近 5，最低 5，最高 10.9，LOW 1次',
    ])
  })

  // The slice coloured 'rest' and the category whose value is null are both left unspoken.
  it.each<[string, Chart, string[]]>([
    [
      'a ring',
      {
        kind: 'ring',
        slices: [
          { name: '达标', value: 3 },
          { name: '剩余', value: 1, color: 'rest' },
        ],
        centre: { title: '75%' },
      },
      ['75%', '达标 3'],
    ],
    [
      'columns',
      {
        kind: 'category',
        categories: ['上周', '本周'],
        series: [{ name: '达标率', shape: 'columns', values: [62.5, null], label: (value) => `${value}%` }],
      },
      ['上周：达标率 62.5%'],
    ],
    [
      'values of days',
      { kind: 'time', series: [{ name: '体重', readings: [{ at: new Date(2024, 2, 4).getTime(), value: 72.1 }] }] },
      ['2024-03-04：体重 72.1'],
    ],
    ['an empty curve', { kind: 'time', series: [{ name: '血糖', readings: [] }] }, ['暂无数据']],
  ])('tells %s', (_, given, texts) => {
    expect(readAloud(given)).toEqual(texts)
  })
})
