import { afterEach, expect, it, vi } from 'vitest'
import type { InjectedDrug } from '@/api/caseRecord'
import { bbsuserId } from '@/common/ids'
import { chosenIllnesses, correctedRecord, editableRecord, withDrug } from './caseRecord'

afterEach(() => void vi.useRealTimers())

it.each([
  ['1961-04-12', '63'],
  ['1961/12/31 00:00:00', '63'],
  ['a-b', '0'],
  [58, '58'],
  [null, ''],
])('reads the age %s as %s', (nianling, age) => {
  vi.useFakeTimers({ now: new Date(2024, 0, 1) })
  const answer = { jichuxinxi: { nianling } } as never
  expect(editableRecord(bbsuserId(1), answer).jichuxinxi.nianling).toBe(age)
})

it('keeps the illnesses in the order of the list, and those that it does not know', () => {
  expect(chosenIllnesses('其他,白内障,高血压')).toEqual(['高血压', '其他', '白内障'])
})

it('sends back of an old record what nobody has corrected', () => {
  const stored = {
    jichuxinxi: { nianling: '1961-04-12', shengao: 170 },
    shentizhibiao: { kognfuxuetang: 7.1, danguchun: null },
    yiwanglishi: { bingfazheng: '其他,高血压' },
  } as never
  const form = editableRecord(bbsuserId(1), stored)
  form.shentizhibiao.kognfuxuetang = '7.4'
  expect(correctedRecord(form, stored)).toMatchObject({
    jichuxinxi: { nianling: '1961-04-12', shengao: 170 },
    shentizhibiao: { kognfuxuetang: '7.4', danguchun: null },
    yiwanglishi: { bingfazheng: '其他,高血压' },
  })
})

it('corrects one dose alone where a record has no ids for its drugs, or one for all', () => {
  const zhu_she_list = [
    { id: 0, zhu_she_name: '甘精胰岛素', zhu_she_yong_ling: 12 },
    { id: 0, zhu_she_name: '门冬胰岛素', zhu_she_yong_ling: 6 },
    { zhu_she_name: '地特胰岛素', zhu_she_yong_ling: 10 },
  ] as InjectedDrug[]
  const read = () => editableRecord(bbsuserId(1), { zhu_she_list }).zhu_she_list
  const drugs = read()
  expect(read()).toEqual(drugs)
  const corrected = drugs.reduce(
    (list, drug) => withDrug(list, { ...drug, zhu_she_yong_ling: `${drug.zhu_she_yong_ling}.5` }),
    drugs,
  )
  expect(corrected.map((drug) => [drug.zhu_she_name, drug.zhu_she_yong_ling])).toEqual([
    ['甘精胰岛素', '12.5'],
    ['门冬胰岛素', '6.5'],
    ['地特胰岛素', '10.5'],
  ])
})

it('puts a changed drug in its old place', () => {
  const drugs: { id: number | string; dose?: string }[] = [{ id: 1 }, { id: '2', dose: 'old' }, { id: 3 }]
  expect(withDrug(drugs, { id: 2, dose: 'new' })).toEqual([{ id: 1 }, { id: 2, dose: 'new' }, { id: 3 }])
  expect(withDrug(drugs, { id: 4 })).toEqual([...drugs, { id: 4 }])
})
