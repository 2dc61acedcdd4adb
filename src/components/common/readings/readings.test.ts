/*
 * Checks the rules by which readings are chosen, joined to curves and limited to days. Rows go
 * through `curvesOf` with a small reader made for the case, and `lineBreaks` then shows the effect
 * of the gap that the curve carries.
 */
import { expect, it, vi } from 'vitest'
import { getTimeStamp } from '@/common/dateFormat'
import { lineBreaks } from '@/components/common/chart/lines'
import { curvesOf, daysOf, isChosen, openingDays } from './readings'

// Both ends of the range belong to it, to the second, and a reading without a time is in no range.
it.each([
  ['2024-03-01 00:00:00', '早餐前', true],
  ['2024-03-03 23:59:59', '早餐前', true],
  ['2024-03-04 00:00:00', '早餐前', false],
  ['2024-03-02 12:00:00', '午餐后', false],
  ['', '早餐前', false],
])('a reading of "%s", %s is chosen by its period and days: %s', (time, period, isSeen) => {
  const choice = { period: '早餐前', startDay: '2024-03-01', endDay: '2024-03-03' }
  expect(isChosen({ at: getTimeStamp(time), period, value: 6 }, choice)).toBe(isSeen)
})

it('a curve opens on a week, and on more days only where that would hold hardly a reading', () => {
  const every = (days: number) =>
    Array.from({ length: 90 }, (_, index) => getTimeStamp('2024-03-05') - index * days * 86_400_000)
  // The seventh latest reading decides: at one every 3 days it is 6 * 3 = 18 days old, while 6 *
  // 0.2 = 1.2 is raised to a week. `NaN` is left out before counting.
  expect([every(0.2), every(1), every(3), [NaN, ...every(3)], []].map(openingDays)).toEqual([7, 7, 18, 18, 7])
})

// From 07:00 on the 1st to 08:00 on the 3rd are 49 hours, less than the 60 allowed for a single
// period; to the 4th they are 73. With mixed periods no such gap is set, and 49 hours cut the
// line.
it.each([
  ['one skipped day', ['早餐前', '早餐前'], '2024-03-03', false],
  ['two skipped days', ['早餐前', '早餐前'], '2024-03-04', true],
  ['a skipped day among all periods', ['早餐前', '早餐后'], '2024-03-03', true],
])('%s of %j: the line is cut: %s', (_, periods, day, isCut) => {
  const rows = [{ time: '2024-03-01 07:00:00' }, { time: `${day} 08:00:00` }]
  const [line] = curvesOf('', rows, ({ time }) => ({
    at: getTimeStamp(time),
    value: 6,
    period: periods[rows.findIndex((row) => row.time === time)] ?? '',
  }))
  expect(line && lineBreaks(line).length > 0).toBe(isCut)
})

it("somebody else's readings stand apart from the curve, each in its place", () => {
  const rows = [5, 15, 6]
  const curves = curvesOf('血糖', rows, (value) => ({
    at: value,
    value,
    mark: 'high',
    period: '',
    isOfOther: value === 15,
  }))
  expect(curves).toMatchObject([
    { name: '血糖', readings: [{ value: 5, mark: 'high' }, { value: null }, { value: 6 }] },
    { name: '非本人', shape: 'points', sign: 'cross', readings: [{ value: null }, { value: 15 }, { value: null }] },
  ])
  // `toMatchObject` would overlook a surplus mark, so its absence is checked separately.
  expect(curves[1]?.readings[1]?.mark).toBeUndefined()
})

it('a range of days holds today', () => {
  expect([daysOf('七天'), daysOf('全部')]).toEqual([
    { start: '2024-02-28', end: '2024-03-05' },
    { start: '', end: '' },
  ])
})

// At 18:00 UTC it is still 5 March in New York but 02:00 on the 6th in China, so only the end
// moves on. In Auckland the local day is the later one and sets both ends.
it.each([
  ['America/New_York', '2024-03-05T18:00Z', { start: '2024-02-28', end: '2024-03-06' }],
  ['Pacific/Auckland', '2024-03-05T14:00Z', { start: '2024-02-29', end: '2024-03-06' }],
])('in %s it also holds what a meter has just sent to China', (zone, now, days) => {
  vi.stubEnv('TZ', zone)
  vi.setSystemTime(now)
  expect(daysOf('七天')).toEqual(days)
  vi.unstubAllEnvs()
})
