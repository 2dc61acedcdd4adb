/*
 * Checks where a drawn line is interrupted, by sending the readings of a table row through
 * linesOf, which drops what cannot be drawn and sorts by time, and then through lineBreaks. Times
 * are counted in hours, so '12-49' means a break from hour 12 to hour 49.
 */
import { expect, it } from 'vitest'
import type { Measured, Reading } from './chart'
import { lineBreaks, linesOf } from './lines'
import { hourMs } from './timeScale'

const reading = (hour: number, value: Measured): Reading => ({ at: hour * hourMs, value })

// No row sets gapHours, so 36 applies: 12 to 48 is exactly 36 hours and stays joined, while 12 to
// 49 breaks.
it.each<[string, Reading[], string[]]>([
  ['joins neighbours', [reading(0, 5), reading(12, 6), reading(48, 7)], []],
  ['breaks where nothing was measured for long', [reading(0, 5), reading(12, 6), reading(49, 7)], ['12-49']],
  [
    'breaks at HIGH and LOW',
    [reading(0, 15), reading(4, 'HIGH'), reading(8, 14), reading(12, 'LOW'), reading(16, 'LOW'), reading(20, 5)],
    ['0-8', '8-20'],
  ],
  [
    'passes over what is no reading',
    [reading(0, 5), reading(4, null), reading(8, NaN), reading(NaN, 9), reading(12, 6)],
    [],
  ],
  ['follows the time, whatever the order', [reading(50, 6), reading(0, 5), reading(30, 7)], []],
])('a line through readings %s', (_, readings, breaks) => {
  const [line] = linesOf({ series: [{ name: '血糖', readings }] })
  expect(line && lineBreaks(line).map((ends) => ends.map((end) => end / hourMs).join('-'))).toEqual(breaks)
})
