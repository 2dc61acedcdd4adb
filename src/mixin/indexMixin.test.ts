import { expect, it } from 'vitest'
import { getItem, setItem } from '@/common/storage'
import { getStorage, setStorage } from './indexMixin'

it('reads back what it has kept, and nothing else', () => {
  const key = 'main_patientScheme'
  setStorage(key, { count: 0 })
  expect([getStorage(key), getItem(key)]).toEqual([{ count: 0 }, '{"count":0}'])
  setItem(key, '{"count":')
  expect([getStorage(key), getStorage('main_bbs')]).toEqual([null, null])
})
