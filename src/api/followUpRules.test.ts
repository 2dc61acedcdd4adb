/*
 * Runs each answer through `withAnswer` and reads the result back with `answerOf` and
 * `isUnanswered`, so writing, reading and the required check must agree on where an answer is
 * kept. `field` builds a required question with three unticked options, and each case overrides
 * only what it is about.
 */
import { expect, it } from 'vitest'
import type { FollowUpField } from './followUpReport'
import { answerOf, followUpFieldType, isUnanswered, withAnswer } from './followUpRules'

const { text, singleChoice, multipleChoice } = followUpFieldType

const field = (given: Partial<FollowUpField>): FollowUpField => ({
  ZDMC: '低血糖次数',
  ZDLXBH: text,
  SFBT: '1',
  XXNR: '',
  zdxxxx: ['没有', '有过', '经常'].map((XXMC, index) => ({ ZDXXBH: index + 1, XXMC, IsChecked: false })),
  ...given,
})

// The kind comes once as a text, and option ids are numbers while answers are strings, so both
// must be converted before comparing. An earlier `XXBH` of 3 gives way to 1.
it.each([
  ['a text', { ZDLXBH: text }, '两次', { XXNR: '两次' }, []],
  ['one option', { ZDLXBH: String(singleChoice) }, '2', { XXBH: 2 }, [2]],
  ['another option', { ZDLXBH: singleChoice, XXBH: 3 }, '1', { XXBH: 1 }, [1]],
  ['several options', { ZDLXBH: multipleChoice }, ['1', '3'], {}, [1, 3]],
] as const)('keeps %s where the server looks for it', (_, given, answer, kept, chosen) => {
  const answered = withAnswer(field(given), typeof answer === 'string' ? answer : [...answer])
  expect(answered).toMatchObject(kept)
  expect(answered.zdxxxx.flatMap(({ IsChecked, ZDXXBH }) => (IsChecked ? [ZDXXBH] : []))).toEqual(chosen)
  expect(answerOf(answered)).toEqual(answer)
  expect(isUnanswered(answered)).toBe(false)
})

// Choosing "9" among options 1 to 3 ticks nothing, so the question still counts as missing.
it.each([
  ['an empty text', { ZDLXBH: text }, '', true],
  ['no option', { ZDLXBH: singleChoice }, '', true],
  ['no option of several', { ZDLXBH: multipleChoice }, [], true],
  ['an option that is not there', { ZDLXBH: singleChoice }, '9', true],
  ['nothing where nothing is required', { ZDLXBH: text, SFBT: '0' }, '', false],
  ['a question that cannot be answered', { ZDLXBH: 9 }, '', false],
])('%s: missing %s', (_, given, answer, isMissing) => {
  expect(isUnanswered(withAnswer(field(given), answer))).toBe(isMissing)
})
