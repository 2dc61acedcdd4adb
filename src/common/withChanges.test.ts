import { expect, it } from 'vitest'
import { withChanges } from './withChanges'

const drug = (id: number, dose: string, remark = '') => ({ id, dose, remark })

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
  expect(withChanges<object>(edited, now)).toEqual(expected)
})

it('lets the user decide only where both have rewritten a long text', () => {
  const asked: string[] = []
  const settle = (mine: string, theirs: string) => {
    asked.push(theirs)
    return `${mine}\n${theirs}`
  }
  const opened = { remark: '', mobile: '1' }
  const written = { remark: '饮食控制良好，\n运动不足', mobile: '2' }
  expect(withChanges({ opened, written }, { remark: '', mobile: '3' }, { settle })).toEqual(written)
  const theirs = '青霉素过敏' // as short as it is, it answers a long one
  expect(withChanges({ opened, written }, { remark: theirs, mobile: '1' }, { settle }).remark).toContain(theirs)
  expect(asked).toEqual([theirs])
})

it('takes what is chosen at once from one person', () => {
  const together = [['city', 'district']]
  const opened = { city: '杭州', district: '西湖区', phone: '1' }
  const written = { ...opened, district: '滨江区' }
  const now = { city: '宁波', district: '海曙区', phone: '2' }
  expect(withChanges({ opened, written }, now, { together })).toEqual({ ...written, phone: '2' })
  expect(withChanges({ opened, written: { ...opened, phone: '3' } }, now, { together })).toEqual({ ...now, phone: '3' })
})
