/*
 * Builds a fixed list of titled example charts, from a curve of thousands of readings to a single
 * gauge. The long series come from `sampleReadings`, which takes hours and typical values from the
 * tables by period, shifts them with `noise` and lets `markOf` judge the result. Short series are
 * written out by hand and dated back from `today`. Dates and seeds are constants, so the charts
 * hold the same values on each run. Some entries cover edge cases, such as `null` values, a second
 * scale or no readings.
 */
import { getTimeStamp } from '@/common/dateFormat'
import type { Chart, Mark, Reading } from './chart'
import { dayMs, hourMs } from './timeScale'

interface Sample {
  title: string
  chart: Chart
  /** In rpx. */
  height?: number
}

/**
 * The three tables belong together by index, one entry for each period of the day. The names also
 * serve as categories in several charts, so another period needs a place in those charts' `values`
 * too, and `sampleReadings` counts on there being eight.
 */
const periods = ['凌晨', '早餐前', '早餐后', '午餐前', '午餐后', '晚餐前', '晚餐后', '睡前']
/**
 * Hours of the clock as decimals: 11.8 is 11:48. Periods used on the same day are at least 4 hours
 * apart, much more than `noise` shifts them, so the readings come out in order of time.
 */
const hoursOfPeriods = [3, 7, 9.5, 11.8, 14, 18, 20.2, 22]
const means = [6.2, 6.8, 9.4, 6.4, 8.9, 6.6, 9.1, 7.3]

/** Numbers that look random, but are always the same. */
function noise(seed: number): number {
  // The sine is multiplied so far that a small step of the seed changes the digits behind the
  // point completely. Only those digits are used.
  const wave = Math.sin(seed * 127.1 + 311.7) * 43758.5453
  // Rounding down leaves a part from 0 to just below 1, for negative waves too: -2.3 leaves 0.7,
  // which gives 0.4. The result is therefore at least -1 and below 1.
  return (wave - Math.floor(wave)) * 2 - 1
}

/** Readings of a careful patient who was away for a few days and whose meter twice had no number to show. */
function sampleReadings(count: number, end = getTimeStamp('2024-03-05 08:00:00')): Reading[] {
  // There are four readings a day. A `count` of 40 gives 10 here, but the days run from 0 to 9, so
  // the last readings are from the day before `end`.
  const lastDay = Math.floor(count / 4)
  return Array.from({ length: count }, (_, index): Reading => {
    const day = Math.floor(index / 4)
    // `noise(day)` is the same for the four readings of a day, so a day has either the even
    // periods or the odd ones. Its third reading, for example, has period 4 or 5.
    const period = ((index % 4) * 2 + (noise(day) > 0 ? 1 : 0)) % 8
    // `end` is at 8 o'clock, and the `- 8` leads back to midnight before the hour of the period is
    // added. An `end` at another time of day would shift all hours. The noise moves a reading by
    // up to 36 minutes.
    const at = end - (lastDay - day) * dayMs + ((hoursOfPeriods[period] ?? 0) - 8 + noise(index) * 0.6) * hourMs
    // The seed lies half a step beside the one for the time, so that a late reading is not also a
    // high one. With the slow wave over the days, values stay between 2.6 and 13, inside the scale
    // of 0 to 16.
    const value = Math.round(((means[period] ?? 7) + noise(index + 0.5) * 2.6 + Math.sin(day / 9)) * 10) / 10
    const note = periods[period]
    // Counted from the end, so that both special readings are among the latest ones. With 5000
    // readings they have the indexes 4991 and 4978; the filter below drops 4983 to 4987, which lie
    // between them, so neither is lost.
    if (index === count - 9) return { at, value: 'HIGH', mark: 'high', note }
    if (index === count - 22) return { at, value: 'LOW', mark: 'low', note }
    return { at, value, mark: markOf(value, note), note }
  }).filter((_, index) => index < count - 17 || index > count - 13)
}

/**
 * The limits themselves still count as normal. A value of 7.3 is normal after a meal, where the
 * limit is 7.8, but high at other times, where it is 6.1. Without a period the stricter limit
 * holds.
 */
function markOf(value: number, period = ''): Mark {
  if (value < 3.9) return 'low'
  return value > (period.endsWith('后') ? 7.8 : 6.1) ? 'high' : 'normal'
}

/**
 * Two decimals even where the value has fewer: 68.5 becomes "68.50%".
 */
const percent = (value: number): string => `${value.toFixed(2)}%`
const oneDecimal = (value: number): string => value.toFixed(1)

/**
 * Midnight, 8 hours before the default `end` of `sampleReadings`. The last day of its 40 readings
 * is therefore the day that the chart from `today - dayMs` to `today` shows.
 */
const today = getTimeStamp('2024-03-05 00:00:00')
/** One value a week until today. */
const weekly = (...values: number[]): Reading[] =>
  values.map((value, index) => ({ at: today - (values.length - index) * 7 * dayMs + 7.5 * hourMs, value }))
/**
 * The last value is from yesterday at 7:30, and six values begin six days back. Being 24 hours
 * apart, they are joined under the default `gapHours` of 36; weekly values need a larger one.
 */
const daily = (...values: number[]): Reading[] =>
  values.map((value, index) => ({ at: today - (values.length - index) * dayMs + 7.5 * hourMs, value }))

/** One believable chart of every kind. */
export const chartSamples: readonly Sample[] = [
  {
    title: '血糖曲线',
    height: 560,
    chart: {
      kind: 'time',
      movableDays: 7,
      scale: {
        unit: 'mmol/L',
        min: 0,
        max: 16,
        step: 4,
        format: oneDecimal,
        bands: [
          { from: 4.4, to: 7, label: '餐前目标' },
          { from: 3.9, to: 3.9, label: '低血糖', color: 'low' },
        ],
      },
      series: [{ name: '血糖', readings: sampleReadings(5000) }],
    },
  },
  {
    title: '当日血糖',
    chart: {
      kind: 'time',
      from: today - dayMs,
      to: today,
      scale: { unit: 'mmol/L', min: 0, max: 40, step: 10 },
      series: [
        { name: '血糖数据', color: 'high', readings: sampleReadings(40).filter(({ at }) => at > today - dayMs) },
      ],
    },
  },
  {
    title: '血压曲线',
    chart: {
      kind: 'time',
      scale: {
        unit: 'mmHg',
        min: 40,
        max: 180,
        step: 40,
        bands: [{ from: 140, to: 140, label: '高压上限', color: 'high' }],
      },
      series: [
        { name: '高压', readings: daily(128, 135, 131, 142, 126, 133) },
        { name: '低压', readings: daily(82, 86, 84, 91, 79, 85) },
      ],
    },
  },
  {
    title: '体重',
    chart: {
      kind: 'time',
      scale: { unit: 'kg' },
      secondScale: { unit: '%' },
      series: [
        { name: '体重', gapHours: 24 * 14, readings: weekly(72.4, 72.1, 71.6, 71.8, 70.9) },
        {
          name: '目标',
          color: 'theme',
          planned: true,
          gapHours: Infinity,
          readings: weekly(72.4, 72, 71.6, 71.2, 70.8),
        },
        {
          name: '体脂',
          color: 'info',
          onSecondScale: true,
          gapHours: 24 * 14,
          readings: weekly(26.1, 25.8, 25.9, 25.2, 24.8),
        },
      ],
    },
  },
  {
    title: '各时段血糖均值',
    chart: {
      kind: 'category',
      categories: periods,
      scale: { unit: 'mmol/L' },
      series: [
        {
          name: '各时段血糖均值',
          shape: 'columns',
          values: [3.6, ...means.slice(1)],
          marks: ['low', ...means.slice(1).map((value, index) => markOf(value, periods[index + 1]))],
          label: oneDecimal,
        },
      ],
    },
  },
  {
    title: '各时段血糖(均值)',
    chart: {
      kind: 'category',
      categories: periods,
      scale: { unit: 'mmol/L' },
      series: [
        { name: '实际均值', shape: 'line', color: 'high', values: means, label: oneDecimal },
        {
          name: '系统均值',
          shape: 'line',
          color: 'normal',
          values: [5.9, 5.8, 9.1, 5.9, 8.6, 6.1, 9, 7.1],
          label: oneDecimal,
        },
      ],
    },
  },
  {
    title: '各时段血糖比例',
    chart: {
      kind: 'category',
      categories: periods,
      scale: { unit: '%', min: 0, max: 100 },
      series: [
        {
          name: '达标',
          shape: 'line',
          color: 'normal',
          values: [72, 68.5, 51.2, 70, 55.4, 66, 49.8, 63],
          label: percent,
        },
        {
          name: '高血糖',
          shape: 'line',
          color: 'high',
          values: [20, 27.5, 46.8, 24, 41.6, 30, 48.2, 32],
          label: percent,
        },
        { name: '低血糖', shape: 'line', color: 'low', values: [8, 4, 2, 6, 3, 4, null, 5], label: percent },
      ],
    },
  },
  {
    title: '血糖达标率',
    height: 300,
    chart: {
      kind: 'category',
      categories: ['上周', '本周', '系统均值'],
      scale: { min: 0, max: 100, hidden: true },
      series: [{ name: '达标率', shape: 'columns', values: [62.5, 71.43, 58.2], label: percent }],
    },
  },
  {
    title: '计划与检测',
    height: 400,
    chart: {
      kind: 'category',
      categories: ['周一', '周二', '周三', '周四', '周五', '周六', '周日'],
      scale: { unit: '次' },
      series: [
        { name: '计划检测', shape: 'columns', planned: true, values: [4, 2, 4, 2, 4, 1, 1], label: String },
        { name: '实际检测', shape: 'columns', values: [4, 1, 3, 2, 0, null, null], label: String },
      ],
    },
  },
  {
    title: '基础率与大剂量',
    chart: {
      kind: 'category',
      categories: Array.from({ length: 24 }, (_, hour) => String(hour)),
      scale: { unit: 'U/h', min: 0, max: 3, step: 1 },
      secondScale: { unit: 'U', min: 0, max: 8, step: 2 },
      series: [
        {
          name: '基础率',
          shape: 'columns',
          touching: true,
          values: [
            0.6, 0.6, 0.7, 0.8, 1, 1.2, 1.3, 1.1, 0.9, 0.8, 0.8, 0.9, 0.9, 0.8, 0.8, 0.8, 0.9, 1, 1, 0.9, 0.8, 0.7, 0.6,
            0.6,
          ],
        },
        {
          name: '大剂量',
          shape: 'points',
          color: 'high',
          onSecondScale: true,
          points: [
            [7, 5.5],
            [12, 4],
            [12, 1.2],
            [18, 6],
          ],
        },
      ],
    },
  },
  {
    title: '血糖比例',
    height: 420,
    chart: {
      kind: 'ring',
      slices: [
        { name: '达标', value: 86, color: 'normal' },
        { name: '低血糖', value: 4, color: 'low' },
        { name: '高血糖', value: 31, color: 'high' },
      ],
      // The title in the middle is a fixed text that has to agree with the slices: 86 of 121 is
      // 71%.
      label: ({ name, value }) => `${name} ${value}次`,
      centre: { title: '71%', subtitle: '达标率', color: 'normal' },
    },
  },
  {
    title: '本周达标率',
    height: 280,
    chart: {
      kind: 'ring',
      slices: [
        { name: '本周达标率', value: 71.4 },
        { name: '剩余', value: 28.6, color: 'rest' },
      ],
      centre: { title: '71.4%', subtitle: '本周达标率' },
    },
  },
  {
    title: '并发症',
    height: 420,
    chart: {
      kind: 'pie',
      slices: [
        { name: '无', value: 41 },
        { name: '视网膜病变', value: 12 },
        { name: '肾病', value: 9 },
        { name: '神经病变', value: 17 },
        { name: '糖尿病足', value: 3 },
      ],
      label: ({ name, value }) => `${name} ${value}人`,
    },
  },
  {
    title: '患者病型',
    chart: {
      kind: 'radar',
      categories: ['1型', '2型', '妊娠', '特殊类型', '糖前期'],
      series: [{ name: '患者病型', values: [14, 62, 9, 4, 21] }],
    },
  },
  { title: '每日所需热量', chart: { kind: 'gauge', value: 1890, max: 3000, step: 200, title: '1890大卡' } },
  {
    title: '团队血糖达标率',
    height: 360,
    chart: {
      kind: 'rows',
      max: 100,
      rows: [
        { name: '内分泌一组', value: 82.5 },
        { name: '内分泌二组', value: 64 },
        { name: '社区组', value: 37.2 },
      ],
      // The value is written as it is, so 64 becomes "64%" and 82.5 keeps its decimal.
      label: ({ name, value }) => `${name} ${value}%`,
    },
  },
  {
    title: '没有数据',
    height: 320,
    chart: { kind: 'time', scale: { unit: 'mmol/L', min: 1, max: 33 }, series: [{ name: '血糖曲线', readings: [] }] },
  },
]
