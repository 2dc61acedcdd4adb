import { expect, it, vi } from 'vitest'
import { getTimeStamp } from '@/common/dateFormat'
import { lineBreaks } from '@/components/common/chart/lines'
import { curveOf, daysOf, isChosen, openingDays } from './readings'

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
  expect([every(0.2), every(1), every(3), [NaN, ...every(3)], []].map(openingDays)).toEqual([7, 7, 18, 18, 7])
})

it.each([
  ['one skipped day', ['早餐前', '早餐前'], '2024-03-03', false],
  ['two skipped days', ['早餐前', '早餐前'], '2024-03-04', true],
  ['a skipped day among all periods', ['早餐前', '早餐后'], '2024-03-03', true],
])('%s of %j: the line is cut: %s', (_, periods, day, isCut) => {
  const rows = [{ time: '2024-03-01 07:00:00' }, { time: `${day} 08:00:00` }]
  const line = curveOf('', rows, ({ time }) => ({
    at: getTimeStamp(time),
    value: 6,
    period: periods[rows.findIndex((row) => row.time === time)] ?? '',
  }))
  expect(lineBreaks(line).length > 0).toBe(isCut)
})

it('a range of days holds today', () => {
  expect([daysOf('七天'), daysOf('全部')]).toEqual([
    { start: '2024-02-28', end: '2024-03-05' },
    { start: '', end: '' },
  ])
})

it.each([
  ['America/New_York', '2024-03-05T18:00Z', { start: '2024-02-28', end: '2024-03-06' }],
  ['Pacific/Auckland', '2024-03-05T14:00Z', { start: '2024-02-29', end: '2024-03-06' }],
])('in %s it also holds what a meter has just sent to China', (zone, now, days) => {
  vi.stubEnv('TZ', zone)
  vi.setSystemTime(now)
  expect(daysOf('七天')).toEqual(days)
  vi.unstubAllEnvs()
})
