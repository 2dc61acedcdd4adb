/*
 * Checks which times can be chosen for quiet hours and how the servers' times are shown.
 */
import { expect, it } from 'vitest'
import { clockText, endTimes, halfHourAfter, startTimes } from './quietTimes'

it('begins at any half hour of the day', () => {
  // 24 hours of two halves make 48. The last is 23:30, because an end must still fit before
  // midnight.
  expect([startTimes.length, startTimes[0], startTimes.at(-1)]).toEqual([48, '0:00', '23:30'])
})

it.each([
  ['8:00', '8:30', 32],
  ['22:30', '23:00', 3],
  ['23:30', '24:00', 1],
])('what begins at %s ends at %s or later, never after midnight', (start, first, count) => {
  // From 22:30 the ends are 23:00, 23:30 and 24:00, hence 3.
  const ends = endTimes(start)
  expect([halfHourAfter(start), ends[0], ends.length, ends.at(-1)]).toEqual([first, first, count, '24:00'])
})

it.each([
  ['8:00:00', '08:00'],
  ['12:30:00', '12:30'],
  ['1900-01-01T22:30:00', '22:30'],
  ['1900-01-01T22:30:00+08:00', '22:30'],
  ['24:00:00', '24:00'],
  ['', ''],
])('shows %s as %s', (time, text) => {
  expect(clockText(time)).toBe(text)
})
