import { afterEach, expect, it, vi } from 'vitest'
import type { InjectedDrug } from '@/api/caseRecord'
import { bbsuserId } from '@/common/ids'
import { withChanges } from '@/common/withChanges'
import { chosenIllnesses, correctedRecord, editableRecord, injectedDrug, ofInjectedDrug, withDrug } from './caseRecord'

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

it('leaves a dose to the colleague who has lowered it while somebody writes a remark on the same drug', () => {
  const insulin = { id: 7, zhu_she_name: '甘精胰岛素', zhu_she_yong_ling: 12, zhu_she_mei_ri_ci_shu: 1 } as InjectedDrug
  const liraglutide = { id: 8, zhu_she_name: '利拉鲁肽', zhu_she_yong_ling: 0.6 } as InjectedDrug
  const read = (...zhu_she_list: InjectedDrug[]) => editableRecord(bbsuserId(1), { zhu_she_list })
  const opened = read(insulin, liraglutide)
  const written = structuredClone(opened)
  const shown = ofInjectedDrug(opened.zhu_she_list[0] ?? insulin)
  written.zhu_she_list = withDrug(written.zhu_she_list, injectedDrug({ ...shown, YYBZ: '睡前注射' }))

  const stored = { zhu_she_list: [{ ...insulin, zhu_she_yong_ling: 8 }, liraglutide] }
  const merged = withChanges({ opened, written }, editableRecord(bbsuserId(1), stored))
  expect(correctedRecord(merged, stored).zhu_she_list).toEqual([
    expect.objectContaining({ id: 7, zhu_she_yong_ling: '8', zhu_she_bei_zhu: '睡前注射' }),
    liraglutide,
  ])
})

it('puts a changed drug in its old place', () => {
  const drugs: { id: number | string; dose?: string }[] = [{ id: 1 }, { id: '2', dose: 'old' }, { id: 3 }]
  expect(withDrug(drugs, { id: 2, dose: 'new' })).toEqual([{ id: 1 }, { id: 2, dose: 'new' }, { id: 3 }])
  expect(withDrug(drugs, { id: 4 })).toEqual([...drugs, { id: 4 }])
})
