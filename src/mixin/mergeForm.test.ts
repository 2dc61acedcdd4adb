import { expect, it } from 'vitest'
import { originOf, setOrigin } from './formOrigin'
import { mergeForm, type MergeRules, setRules } from './mergeForm'

interface Drug {
  id: number
  dose: string
  remark?: string | null
}

/** A list that was `base` when the user opened it, and has become `mine`. */
function edited(base: Drug[], mine: Drug[], rules: MergeRules<{ drugs: Drug[] }>) {
  const form = { drugs: mine }
  setRules(form, rules)
  setOrigin(form, { base: { drugs: base } })
  return form
}

it.each([
  ['both have rewritten', '空腹', '随餐', '睡前', [{}]],
  ['both have written', '', '随餐', '睡前', [{}]],
  ['both have written where nothing was stored', null, '随餐', '睡前', [{}]],
  ['only the user has rewritten', '空腹', '随餐', '空腹', []],
  ['only others have rewritten', '空腹', '空腹', '睡前', []],
  ['both have rewritten in the same way', '空腹', '随餐', '随餐', []],
])('asks about a free text that %s, and not about another field: %#', (_, base, mine, theirs, asked) => {
  const form = edited([{ id: 1, dose: '6', remark: base }], [{ id: 1, dose: '8', remark: mine }], {
    freeTexts: ['remark'],
  })
  mergeForm(form, { drugs: [{ id: 1, dose: '10', remark: theirs }] })
  expect(form.drugs).toEqual([{ id: 1, dose: '8', remark: mine === base ? theirs : mine }])
  expect(Object.values(originOf(form).unconfirmed ?? {})).toEqual(asked)
})

it('asks about the text of a row that both have added, and not of one that somebody has deleted', () => {
  const rules = { freeTexts: ['remark'] as const }
  const form = edited([], [{ id: 1, dose: '6', remark: '空腹' }], rules)
  mergeForm(form, { drugs: [{ id: 1, dose: '6', remark: '随餐' }] })
  expect(Object.values(originOf(form).unconfirmed ?? {})).toEqual([{}])

  const old = { id: 1, dose: '6', remark: '' }
  const rewritten = edited([old], [{ ...old, remark: '空腹' }], rules)
  mergeForm(rewritten, { drugs: [] })
  expect(originOf(rewritten).unconfirmed).toEqual({})
})

it('keeps a dose that is typed back after a lost answer, and asks where a colleague has written another one since', () => {
  const drugs = (dose: string) => ({ drugs: [{ id: 1, dose }] })
  const form = edited(drugs('12').drugs, drugs('12').drugs, {
    wholes: ({ drugs: [drug] }) => ({ 1: drug?.dose ?? '' }),
  })
  setOrigin(form, { base: drugs('12'), sent: drugs('10') })
  mergeForm(form, drugs('8'))
  expect(form).toEqual(drugs('12'))
  expect(originOf(form).unconfirmed).toEqual({ 1: {} })
})

it('remembers a question until it is answered, and a refused result until the user writes another', () => {
  const rules = {
    wholes: ({ drugs }: { drugs: Drug[] }) => Object.fromEntries(drugs.map(({ id, dose }) => [id, dose])),
  }
  const form = edited([{ id: 1, dose: '12' }], [{ id: 1, dose: '10' }], rules)
  const theirs = { drugs: [{ id: 1, dose: '8' }] }
  const questionAfter = (dose: string) => {
    form.drugs = [{ id: 1, dose }]
    mergeForm(form, theirs)
    return originOf(form).unconfirmed
  }
  expect(questionAfter('10')).toEqual({ 1: {} })
  expect(questionAfter('12')).toEqual({ 1: {} })
  setOrigin(form, { base: theirs, unconfirmed: { 1: { refused: '12' } } })
  expect(questionAfter('12')).toEqual({ 1: { refused: '12' } })
  expect(questionAfter('9')).toEqual({})
})
