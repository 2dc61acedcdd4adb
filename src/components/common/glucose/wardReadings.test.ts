/*
 * Checks how ward reports become a full week of rows, and how one reading is written as text and
 * drawn on the curve. The week depends on the current date, so the clock is set in those tests.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { HospitalGlucoseRecord, WardReportDay } from '@/api/hospitalData'
import { periodsOf, thisWeekOf, thisWeekQuery, wardCurveReading, wardText } from './wardReadings'

// Fakes the date alone, so real timers keep running.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const day = (text: string, value: string): WardReportDay => ({
  day: text,
  periods: [
    { name: '空腹', readings: [{ value, mark: '正常' }] },
    { name: '睡前', readings: [] },
  ],
})
const week = ['2024-03-04', '2024-03-05', '2024-03-06', '2024-03-07', '2024-03-08', '2024-03-09', '2024-03-10']

// The first moment of Monday, the middle of the week and the last minute of Sunday have to give
// the same week.
it.each(['2024-03-04 00:00:00', '2024-03-06 12:00:00', '2024-03-10 23:59:00'])(
  'shows the week from Monday to Sunday on %s',
  (now) => {
    vi.setSystemTime(new Date(now))
    expect(thisWeekQuery({ mobile: '' })).toMatchObject({
      startTime: '2024-03-04 00:00:00',
      endTime: '2024-03-10 23:59:59',
    })
    const report = [
      day('2024-03-08 00:00:00', '8.1'),
      day('2024-03-05', '5.1'),
      day('2024-03-05', '9.9'),
      day('2024-03-01', '1.1'),
    ]
    const shown = thisWeekOf(report)
    expect(shown.map((row) => row.day)).toEqual(week)
    // Of the two rows for 5 March the first one counts, so 9.9 is not shown. 1 March lies before
    // the week and drops out.
    expect(shown.map((row) => row.periods[0]?.readings[0]?.value ?? '')).toEqual(['', '5.1', '', '', '8.1', '', ''])
    // Days without a report still carry the period names, so the columns line up.
    expect(shown.every((row) => row.periods.map(({ name }) => name).join() === '空腹,睡前')).toBe(true)
  },
)

it('hides no reading of a period that the latest day does not have', () => {
  const [latest, earlier] = [day('2024-03-05', '5.1'), day('2024-03-04', '6.2')]
  earlier.periods.push({ name: '加测', readings: [{ value: '2.9', mark: '低' }] })
  // The names of the latest day come first, and 加测 from the earlier day is added behind them.
  expect(periodsOf([latest, earlier])).toEqual(['空腹', '睡前', '加测'])
})

it('shows no week of blank days where a ward has measured nothing', () => {
  expect(thisWeekOf([])).toEqual([])
})

it.each([
  ['5.62', '正常', '5.6', 5.62],
  ['', '高', '高', 'HIGH'],
  [0, '低', '低', 'LOW'],
  ['', '', '--', null],
  ['外出检查', '其它', '外出检查', null],
])('writes a value of "%s" judged "%s" as %s', (GluValue, GluRange, text, drawn) => {
  // Text and drawing differ: 5.62 is written as 5.6 but drawn unrounded, and words in place of a
  // number are written but not drawn.
  const reading = { GluValue, GluRange, GluTime: '2024-03-05 08:00:00', GluType: '空腹' } as HospitalGlucoseRecord
  expect(wardText(reading)).toBe(text)
  expect(wardCurveReading(reading).value).toBe(drawn)
})
