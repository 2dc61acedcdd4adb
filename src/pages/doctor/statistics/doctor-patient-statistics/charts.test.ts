/*
 * Checks the chart descriptions without drawing them, from small answers written by hand. The line
 * and column charts are compared by their written labels, which covers the conversion, the
 * rounding and the gaps at once. Several cases mix numbers, numeric text, null and missing fields,
 * as the code under test has to take them all.
 */
import { expect, it } from 'vitest'
import type { PatientsGlucose, PatientsPressure } from '@/api/statistics'
import {
  glucosePeriodCharts,
  glucoseVerdicts,
  patientCharts,
  patientsRing,
  pressureDayCharts,
  ratesChart,
  type TitledChart,
} from './charts'

/**
 * Every table is empty, so that a test fills in just the one it looks at.
 */
const none = { Table1: [], Table2: [], Table3: [], Table4: [], Table5: [], Table6: [], Table7: [] }

/** The values of each series as they are written. */
function textsOf({ chart }: Pick<TitledChart, 'chart'>) {
  // Narrows the type to charts with series, and fails loudly if a test passes another kind.
  if (chart.kind !== 'category') throw new Error('No categories')
  return chart.series.map((one) =>
    one.shape === 'points' ? [] : one.values.map((value) => (value === null ? null : one.label?.(value))),
  )
}

// 0.75 times 100 is written 75.00%, while null stays null. Without figures there are no
// categories, but still one series, with no values.
it.each([
  [{ 上周达标率: 85.5, 本周达标率: '70' }, 1, ['85.50%', '70.00%']],
  [{ 上周达标率: 0.75, 本周达标率: null }, 100, ['75.00%', null]],
  [undefined, 1, []],
])('writes the rates %o, times %s, as %o', (figures, times, texts) => {
  const chart = ratesChart(figures, '达标率', 'theme', times)
  expect([chart.categories, textsOf({ chart })]).toEqual([texts.length ? ['上周', '本周'] : [], [texts]])
})

it('shows those who had low readings as a part of all patients', () => {
  const { slices, centre } = patientsRing('低血糖', 'low', { thisWeek: 3, lastWeek: '5', all: 40 })
  expect(slices.map(({ value }) => value)).toEqual([3, 37])
  expect(centre).toMatchObject({ title: '本周3', subtitle: '上周5' })
  expect(patientsRing('低血糖', 'low', { thisWeek: undefined, lastWeek: null, all: 0 }).centre?.title).toBe('本周--')
})

// 12.5 becomes 13 and 0.5 becomes 1, so the rounded parts may add up to 101.
it('rounds the parts of the readings to whole per cent', () => {
  const week = { 高血糖比例: 0.125, 低血糖比例: '0.005', 正常血糖比例: 0.87, 均值: 7.25 }
  const { slices, label, centre } = glucoseVerdicts({ 血糖比例: [week] } as unknown as PatientsGlucose)
  expect(slices.map((slice) => label?.(slice))).toEqual(['高血糖13%', '低血糖1%', '达标87%'])
  expect(centre?.title).toBe('7.3 mmol/L')
})

// If values were paired by their place, a left-out 早餐后 would move the 睡前 value one period forward.
it.each([
  ['null', { 早餐后达标: null, 早餐后高血糖: null, 早餐后低血糖: null }],
  ['left out', {}],
])('keeps each value under its period where another one is %s', (_, unmeasured) => {
  const [means, parts] = glucosePeriodCharts({
    各时段实际均值: [{ 早餐前实际: 6.24, 早餐后实际: null, 睡前实际: 7 }],
    各时段标准均值: [{ 早餐前标准: 6, 早餐后标准: 9, 睡前标准: 7 }],
    各时段比例: [
      {
        ...{ 早餐前达标: 70, 早餐前高血糖: 20, 早餐前低血糖: 10 },
        ...unmeasured,
        ...{ 睡前达标: 50, 睡前高血糖: 50, 睡前低血糖: 0 },
      },
    ],
  } as unknown as PatientsGlucose)
  expect(means?.chart).toMatchObject({ categories: ['早餐前', '早餐后', '睡前'] })
  expect(means && textsOf(means)).toEqual([
    ['6.2', null, '7.0'],
    ['6.0', '9.0', '7.0'],
  ])
  expect(parts && textsOf(parts)).toEqual([
    ['70.00%', null, '50.00%'],
    ['20.00%', null, '50.00%'],
    ['10.00%', null, '0.00%'],
  ])
})

// The empty object holds the second place, so 130 stays with the evening.
it('pairs pressures with the parts of the day by their place', () => {
  const [high, , parts] = pressureDayCharts({
    各时段血压: {
      系统: [{ AvgPressureHigh: 131 }, { AvgPressureHigh: 127 }, { AvgPressureHigh: 129 }],
      患者: [{ AvgPressureHigh: '134', NormalRatio: 0.5, HighRatio: 0.5, LowRatio: 0 }, {}, { AvgPressureHigh: 130 }],
    },
  } as unknown as PatientsPressure)
  expect(high && textsOf(high)).toEqual([
    ['131', '127', '129'],
    ['134', null, '130'],
  ])
  expect(parts && textsOf(parts)[0]).toEqual(['50.00%', null, null])
})

// 正常过重 contains the words for both normal and overweight, so its colour shows which is tried
// first.
it('leaves out who has no name, and marks overweight before all else', () => {
  const bmi = patientCharts({
    ...none,
    Table7: [
      { name: '正常过重', value: '3' },
      { name: null, value: 2 },
    ],
  }).find(({ title }) => title === 'BMI')
  expect(bmi?.chart).toMatchObject({ slices: [{ name: '正常过重', value: 3, color: 'high' }] })
})
