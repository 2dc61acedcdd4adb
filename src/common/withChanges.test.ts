/*
 * Tries the merge of one person's edits into a record that others may have changed meanwhile. Each
 * case gives the three versions that count: the record as opened, as written, and as the server
 * has it now. In some, `sent` adds what an unanswered earlier try may have stored. The first test
 * runs with the default rules, while the other two pass `freeTexts` with `settle`, or `together`,
 * and check what those rules alter.
 */
import { expect, it } from 'vitest'
import { withChanges } from './withChanges'

/**
 * A row with an `id`, by which the merge finds the same row in every version, whatever has changed
 * in its other fields.
 */
const drug = (id: number, dose: string, remark = '') => ({ id, dose, remark })

// The columns are the case's name, the edit, the server's present value and the expected result.
// In the case with four drugs, row 1 takes the user's 9 and row 2 the server's 10, since the user
// left its 12 alone. Row 3 goes, as he has removed it, and row 4 stays, as he has never seen it.
// With `sent`, a present 3 that equals the sent 3 counts as his own, so his 4 replaces it. A
// present 5 matches nothing sent and stays.
it.each([
  ['nothing changed', { opened: { low: 4 }, written: { low: 4 } }, { low: 5 }, { low: 5 }],
  [
    'another field',
    { opened: { low: 4, high: 7 }, written: { low: 4, high: 8 } },
    { low: 5, high: 7 },
    { low: 5, high: 8 },
  ],
  ['a number as its text', { opened: { low: 4.5 }, written: { low: '4.5' } }, { low: 5 }, { low: 5 }],
  ['the same field', { opened: { low: 4 }, written: { low: 3.5 } }, { low: 5 }, { low: 3.5 }],
  ['a cleared field', { opened: { low: 4 }, written: { low: undefined } }, { low: 4 }, { low: undefined }],
  ['what the form does not know', { opened: { low: 4 }, written: { low: 5 } }, { low: 4, by: 2 }, { low: 5, by: 2 }],
  [
    'a field in a section',
    { opened: { body: { h: 170, w: 60 } }, written: { body: { h: 171, w: 60 } } },
    { body: { h: 170, w: 65 } },
    { body: { h: 171, w: 65 } },
  ],
  [
    'rows: one corrected here, one there, one new there, one removed here',
    {
      opened: { drugs: [drug(1, '8'), drug(2, '12'), drug(3, '5')] },
      written: { drugs: [drug(1, '9'), drug(2, '12')] },
    },
    { drugs: [drug(1, '8'), drug(2, '10'), drug(3, '5'), drug(4, '2')] },
    { drugs: [drug(1, '9'), drug(2, '10'), drug(4, '2')] },
  ],
  [
    'a row that both have changed',
    { opened: { drugs: [drug(1, '12')] }, written: { drugs: [drug(1, '12', '睡前')] } },
    { drugs: [drug(1, '8')] },
    { drugs: [drug(1, '8', '睡前')] },
  ],
  [
    'words: one ticked here, one there, one taken away there',
    { opened: { illnesses: ['高血压', '肥胖'] }, written: { illnesses: ['高血压', '肥胖', '痛风'] } },
    { illnesses: ['高血压', '青霉素过敏'] },
    { illnesses: ['高血压', '青霉素过敏', '痛风'] },
  ],
  [
    'what an unanswered try has stored is taken back',
    { opened: { low: 4 }, written: { low: 4 }, sent: [{ low: 3 }] },
    { low: 3 },
    { low: 4 },
  ],
  [
    'what an unanswered try has cleared stands there again',
    { opened: { low: 4 }, written: { low: 4 }, sent: [{ low: undefined }] },
    { low: undefined },
    { low: 4 },
  ],
  [
    'a word that an unanswered try has taken away is there again, beside one of a colleague',
    {
      opened: { illnesses: ['高血压', '肥胖'] },
      written: { illnesses: ['高血压', '肥胖'] },
      sent: [{ illnesses: ['肥胖'] }],
    },
    { illnesses: ['肥胖', '青霉素过敏'] },
    { illnesses: ['肥胖', '青霉素过敏', '高血压'] },
  ],
  [
    'the same in a list that a colleague has changed, too',
    {
      opened: { drugs: [drug(1, '6')] },
      written: { drugs: [drug(1, '6')] },
      sent: [{ drugs: [drug(1, '60'), drug(3, '1')] }],
    },
    { drugs: [drug(1, '60'), drug(2, '10'), drug(3, '1')] },
    { drugs: [drug(1, '6'), drug(2, '10')] },
  ],
  [
    'what an unanswered try has not stored leaves the value of others',
    { opened: { low: 4 }, written: { low: 4 }, sent: [{ low: 3 }] },
    { low: 5 },
    { low: 5 },
  ],
])('%s', (_, edited, now, expected) => {
  // `toEqual` takes a key holding undefined for a missing one, so the cleared field is told from
  // the old 4, but not from a field that is gone.
  expect(withChanges<object>(edited, now)).toEqual(expected)
})

it('lets the user decide where both have rewritten the same free text, however short, and nowhere else', () => {
  const asked: string[] = []
  const settle = (mine: string, theirs: string) => {
    asked.push(theirs)
    return `${mine}。${theirs}`
  }
  const record = (remark: string, mobile: string) => ({ case: { remark }, mobile })
  const edited = { opened: record('初诊', '1'), written: record('初诊，一周后复查', '2') }
  const rules = { freeTexts: ['remark'], settle }
  // Only the user has rewritten the remark, so nobody is asked. Both have changed the mobile
  // number, but it is no free text, and his later 2 replaces the 3.
  expect(withChanges(edited, record('初诊', '3'), rules)).toEqual(edited.written)
  const theirs = '初诊。青霉素过敏'
  expect(withChanges(edited, record(theirs, '1'), rules).case.remark).toContain(theirs)
  expect(asked).toEqual([theirs])
  // Both have added a row with id 1, so there is no opened version of it. It is still merged field
  // by field: his dose of 6 counts, and the two remarks go to `settle`.
  const bothHaveAdded = withChanges({ opened: [], written: [drug(1, '6', '空腹')] }, [drug(1, '8', '随餐')], rules)
  expect(bothHaveAdded).toEqual([drug(1, '6', '空腹。随餐')])
})

it('takes what is chosen at once from one person', () => {
  const together = [['city', 'district']]
  const opened = { city: '杭州', district: '西湖区', phone: '1' }
  const written = { ...opened, district: '滨江区' }
  const now = { city: '宁波', district: '海曙区', phone: '2' }
  // Only the district was rewritten, yet the city comes along with it. Otherwise the result would
  // pair his district with a city that somebody else has chosen.
  expect(withChanges({ opened, written }, now, { together })).toEqual({ ...written, phone: '2' })
  expect(withChanges({ opened, written: { ...opened, phone: '3' } }, now, { together })).toEqual({ ...now, phone: '3' })
})
