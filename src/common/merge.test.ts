import { expect, it } from 'vitest'
import { baseAfterTry, merge } from './merge'

const drug = (id: number, dose: string, remark = '') => ({ id, dose, remark })

it.each([
  ['nothing changed', { base: { low: 4 }, mine: { low: 4 } }, { low: 5 }, { low: 5 }],
  ['another field', { base: { low: 4, high: 7 }, mine: { low: 4, high: 8 } }, { low: 5, high: 7 }, { low: 5, high: 8 }],
  ['a number as its text', { base: { low: 4.5 }, mine: { low: '4.5' } }, { low: 5 }, { low: 5 }],
  ['the same field', { base: { low: 4 }, mine: { low: 3.5 } }, { low: 5 }, { low: 3.5 }],
  ['a cleared field', { base: { low: 4 }, mine: { low: undefined } }, { low: 4 }, { low: undefined }],
  ['what the form does not know', { base: { low: 4 }, mine: { low: 5 } }, { low: 4, by: 2 }, { low: 5, by: 2 }],
  [
    'a field in a section',
    { base: { body: { h: 170, w: 60 } }, mine: { body: { h: 171, w: 60 } } },
    { body: { h: 170, w: 65 } },
    { body: { h: 171, w: 65 } },
  ],
  [
    'rows: one corrected here, one there, one new there, one removed here',
    {
      base: { drugs: [drug(1, '8'), drug(2, '12'), drug(3, '5')] },
      mine: { drugs: [drug(1, '9'), drug(2, '12')] },
    },
    { drugs: [drug(1, '8'), drug(2, '10'), drug(3, '5'), drug(4, '2')] },
    { drugs: [drug(1, '9'), drug(2, '10'), drug(4, '2')] },
  ],
  [
    'a row that both have changed',
    { base: { drugs: [drug(1, '12')] }, mine: { drugs: [drug(1, '12', '睡前')] } },
    { drugs: [drug(1, '8')] },
    { drugs: [drug(1, '8', '睡前')] },
  ],
  [
    'words: one ticked here, one there, one taken away there',
    { base: { illnesses: ['高血压', '肥胖'] }, mine: { illnesses: ['高血压', '肥胖', '痛风'] } },
    { illnesses: ['高血压', '青霉素过敏'] },
    { illnesses: ['高血压', '青霉素过敏', '痛风'] },
  ],
  [
    'what an unanswered try has stored is taken back',
    { base: { low: 4 }, mine: { low: 4 }, sent: { low: 3 } },
    { low: 3 },
    { low: 4 },
  ],
  [
    'what an unanswered try has cleared stands there again',
    { base: { low: 4 }, mine: { low: 4 }, sent: { low: undefined } },
    { low: undefined },
    { low: 4 },
  ],
  [
    'a word that an unanswered try has taken away is there again, beside one of a colleague',
    {
      base: { illnesses: ['高血压', '肥胖'] },
      mine: { illnesses: ['高血压', '肥胖'] },
      sent: { illnesses: ['肥胖'] },
    },
    { illnesses: ['肥胖', '青霉素过敏'] },
    { illnesses: ['肥胖', '青霉素过敏', '高血压'] },
  ],
  [
    'the same in a list that a colleague has changed, too',
    {
      base: { drugs: [drug(1, '6')] },
      mine: { drugs: [drug(1, '6')] },
      sent: { drugs: [drug(1, '60'), drug(3, '1')] },
    },
    { drugs: [drug(1, '60'), drug(2, '10'), drug(3, '1')] },
    { drugs: [drug(1, '6'), drug(2, '10')] },
  ],
  [
    'what an unanswered try has not stored leaves the value of others',
    { base: { low: 4 }, mine: { low: 4 }, sent: { low: 3 } },
    { low: 5 },
    { low: 5 },
  ],
])('%s', (_, edited, theirs, expected) => {
  const own: object = 'sent' in edited ? baseAfterTry<object>(edited.sent, { base: edited.base, theirs }) : edited.base
  expect(merge<object>({ base: own, mine: edited.mine, theirs })).toEqual(expected)
})

it('takes what is chosen at once from one person', () => {
  const together = [['city', 'district']]
  const base = { city: '杭州', district: '西湖区', phone: '1' }
  const mine = { ...base, district: '滨江区' }
  const theirs = { city: '宁波', district: '海曙区', phone: '2' }
  expect(merge({ base, mine, theirs }, together)).toEqual({ ...mine, phone: '2' })
  expect(merge({ base, mine: { ...base, phone: '3' }, theirs }, together)).toEqual({ ...theirs, phone: '3' })
})
