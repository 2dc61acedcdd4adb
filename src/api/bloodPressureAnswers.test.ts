/*
 * Reads lists of differently written selfPressure flags in one go; null and undefined belong with
 * the yes values, because a missing flag counts as set.
 */
import { expect, it } from 'vitest'
import { readPressures } from './bloodPressureAnswers'

it.each([
  [[true, 1, '1', null, undefined], true],
  [[false, 0, '0', 'False'], false],
])('of %j the patient was measured, and nobody else: %s', (flags, isSelf) => {
  const readings = readPressures(flags.map((selfPressure) => ({ id: '7', high: '128', selfPressure })))
  expect(readings).toEqual(flags.map(() => expect.objectContaining({ id: 7, high: 128, selfPressure: isSelf })))
})
