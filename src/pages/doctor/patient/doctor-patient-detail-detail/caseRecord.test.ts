import { afterEach, expect, it, vi } from 'vitest'
import type { InjectedDrug } from '@/api/caseRecord'
import { bbsuserId } from '@/common/ids'
import { merge } from '@/common/merge'
import { originOf, setOrigin } from '@/mixin/formOrigin'
import { mergeForm, setRules } from '@/mixin/mergeForm'
import {
  type CaseForm,
  chosenIllnesses,
  correctedRecord,
  editableRecord,
  injectedDrug,
  ofInjectedDrug,
  wholesIn,
  withDrug,
  withSharedDrugs,
} from './caseRecord'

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

it('knows a value again that the server writes with more zeros, and sends it back as it is there', () => {
  const stored = {
    shentizhibiao: { kognfuxuetang: '7.30', danguchun: '4.0', tanghuaxuehongdanbai: '<7.0' },
    zhu_she_list: [{ id: 1, zhu_she_name: '甘精胰岛素', zhu_she_yong_ling: '10.0', zhu_she_mei_ri_ci_shu: '1.0' }],
  } as never
  const form = editableRecord(bbsuserId(1), stored)
  expect(form.shentizhibiao).toMatchObject({ kognfuxuetang: '7.3', danguchun: '4', tanghuaxuehongdanbai: '<7.0' })
  expect(form.zhu_she_list).toMatchObject([{ zhu_she_yong_ling: '10', zhu_she_mei_ri_ci_shu: '1' }])
  expect(correctedRecord(form, stored)).toMatchObject(stored)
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
  const merged = merge({ base: opened, mine: written, theirs: editableRecord(bbsuserId(1), stored) })
  expect(correctedRecord(merged, stored).zhu_she_list).toEqual([
    expect.objectContaining({ id: 7, zhu_she_yong_ling: '8', zhu_she_bei_zhu: '睡前注射' }),
    liraglutide,
  ])
})

const withInsulin = (...drugs: Partial<InjectedDrug>[]) =>
  editableRecord(bbsuserId(1), {
    zhu_she_list: drugs.map((drug) => ({ zhu_she_name: '甘精胰岛素', ...drug }) as InjectedDrug),
  })

/** What comes of the user's drugs, and whether they are asked about it. */
function mergedDrugs({ base, mine, theirs, sent }: Record<'base' | 'mine' | 'theirs', CaseForm> & { sent?: CaseForm }) {
  const form = structuredClone(mine)
  setRules(form, { shareRows: withSharedDrugs, wholes: wholesIn })
  setOrigin(form, { base, sent })
  mergeForm(form, theirs)
  return { drugs: form.zhu_she_list, isAsked: !!Object.keys(originOf(form).unconfirmed ?? {}).length }
}

it.each([
  ['睡前', '22:00', 1],
  ['睡前', '晚上10点', 1],
  ['早餐前', '上午7点', 1],
  ['早晚餐前', '早餐前', 1],
  ['早晚餐前', '7:00、晚7:00', 1],
  ['早餐前', '18:00', 2],
  ['早餐前', '随餐', 1],
  ['早餐前', '晚上', 2],
  ['午餐前', '中餐前', 1],
  ['早餐前', '午餐前', 2],
])('takes insulin at %s, and that of a colleague at %s, for doses of so many times: %i', (mine, theirs, times) => {
  const at = (id: string, zhu_she_shi_jian: string) => withInsulin({ id, zhu_she_shi_jian })
  const versions = { base: withInsulin(), mine: at('mine', mine), theirs: at('theirs', theirs) }
  expect(mergedDrugs(versions).drugs).toHaveLength(times)
})

it('makes one dose of an insulin that a colleague has written down anew while the user wrote a remark on the old one', () => {
  const old = { id: 'old', zhu_she_yong_ling: '12' }
  const mine = withInsulin({ ...old, zhu_she_bei_zhu: '轮换注射部位' })
  const versions = { base: withInsulin(old), mine, theirs: withInsulin({ id: 'new', zhu_she_yong_ling: '8' }) }
  expect(mergedDrugs(versions).drugs).toMatchObject([
    { id: 'new', zhu_she_yong_ling: '8', zhu_she_bei_zhu: '轮换注射部位' },
  ])
})

it.each<[string, Partial<InjectedDrug> | undefined, string[]]>([
  ['corrects', { zhu_she_yong_ling: '10' }, ['甘精胰岛素 6', '甘精胰岛素 10']],
  ['renames', { zhu_she_name: '门冬胰岛素' }, ['甘精胰岛素 6', '门冬胰岛素 8']],
  ['stops', undefined, ['甘精胰岛素 6']],
])('%s the right one of two doses that have got new ids, though neither has a time', (_, change, stored) => {
  const [six, eight] = [{ zhu_she_yong_ling: '6' }, { zhu_she_yong_ling: '8' }]
  const written = change ? [{ id: 'b', ...eight, ...change }] : []
  const { drugs, isAsked } = mergedDrugs({
    base: withInsulin({ id: 'a', ...six }, { id: 'b', ...eight }),
    mine: withInsulin({ id: 'a', ...six }, ...written),
    theirs: withInsulin({ id: 'c', ...six }, { id: 'd', ...eight }),
  })
  expect(drugs.map((drug) => `${drug.zhu_she_name} ${drug.zhu_she_yong_ling}`)).toEqual(stored)
  expect(isAsked).toBe(false)
})

it('knows refused doses again that the server gives in another order', () => {
  const [morning, evening] = [
    { id: 1, zhu_she_yong_ling: '6', zhu_she_shi_jian: '早餐前' },
    { id: 2, zhu_she_yong_ling: '8', zhu_she_shi_jian: '晚餐前' },
  ]
  const refused = wholesIn(withInsulin({ ...morning, zhu_she_yong_ling: '10' }, evening))
  expect(wholesIn(withInsulin(evening, { ...morning, zhu_she_yong_ling: '10' }))).toEqual(refused)
})

it.each([
  ['12', false, ''],
  ['20', true, ''],
  ['20', true, ' and a lost answer'],
])('stops an insulin that is stored anew with %s units, asking: %s%s', (dose, isAsked, lost) => {
  const base = withInsulin({ id: 'old', zhu_she_yong_ling: '12' })
  const theirs = withInsulin({ id: 'new', zhu_she_yong_ling: dose })
  const sent = lost ? withInsulin() : undefined
  expect(mergedDrugs({ base, mine: withInsulin(), theirs, sent })).toEqual({ drugs: [], isAsked })
})

it('puts a changed drug in its old place', () => {
  const drugs: { id: number | string; dose?: string }[] = [{ id: 1 }, { id: '2', dose: 'old' }, { id: 3 }]
  expect(withDrug(drugs, { id: 2, dose: 'new' })).toEqual([{ id: 1 }, { id: 2, dose: 'new' }, { id: 3 }])
  expect(withDrug(drugs, { id: 4 })).toEqual([...drugs, { id: 4 }])
})
