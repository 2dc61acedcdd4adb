/*
 * Checks the list of recent drugs through the app's storage, and the ids for repeats and for their
 * characters.
 */
import { expect, it } from 'vitest'
import { setItem } from '@/common/storage'
import { genNonDuplicateID, keepRecentDrug, recentDrugs } from './drugRecords'

const drug = (YPMC: string, YPBH = 1) => ({ YPBH, LBBH: 0, YPMC, YPDW: '' })

it('keeps each chosen drug once, the latest first, and begins anew where nothing can be read', () => {
  setItem('drug_select_info', 'not a list')
  // The third drug shares its YPMC with the first but not its YPBH. Drugs are matched by YPMC
  // alone, so it replaces the first and moves to the front.
  for (const chosen of [drug('格列美脲片'), drug('阿卡波糖片'), drug('格列美脲片', 0)]) keepRecentDrug(chosen)
  expect(recentDrugs()).toEqual([drug('格列美脲片', 0), drug('阿卡波糖片')])
})

it('makes ids of small letters and digits, each another one', () => {
  const ids = Array.from({ length: 50 }, () => genNonDuplicateID())
  expect(new Set(ids).size).toBe(50)
  expect(ids.join('')).toMatch(/^[0-9a-z]+$/)
})
