/*
 * Checks that `readProgress` goes by the position of the steps and not by their keys. `steps`
 * builds an answer from five flags, with the patient in the second place and the coupons in the
 * fifth.
 */
import { expect, it } from 'vitest'
import { readProgress } from './freeOrder'

const patient = { bbsid: 20031, name: '王秀英', headimg: '', remark: '3床' }
const steps = (...areDone: unknown[]) =>
  Object.fromEntries(
    areDone.map((isComplete, place) => [
      `step${'cadeb'.charAt(place)}`,
      { isComplete, ...(place === 1 && { patient }), ...(place === 4 && { total: 5, current: 2 }) },
    ]),
  )

// Counting stops at the first step that isn't done, but the patient depends on the second flag
// alone: false, true, true, true, true gives 0 steps and still a patient.
it.each([
  ['nothing', steps(false, false, false, false, false), 0, false],
  ['a later step, which does not count before those in front of it', steps(false, true, true, true, true), 0, true],
  ['two of five', steps(true, true, false, false, true), 2, true],
  ['all', steps(true, true, true, true, true), 5, true],
  ['nobody knows what', steps(true, undefined, true, true, true), 1, false],
])('reads the steps by their places: done is %s', (_, answer, stepsDone, isChosen) => {
  expect(readProgress(answer)).toEqual({
    stepsDone,
    patient: isChosen ? { ...patient, bbsid: '20031' } : undefined,
    coupons: { total: 5, current: 2 },
  })
})
