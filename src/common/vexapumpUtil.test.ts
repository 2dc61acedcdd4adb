import 'fake-indexeddb/auto'
import { fileURLToPath } from 'node:url'
import { expect, it, vi } from 'vitest'
import { openDatabase } from '@/platform/database'
import { getItem, setItem } from './storage'
import { clearCacheData } from './vexapumpUtil'

vi.mock('sql.js/dist/sql-wasm.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('sql.js/dist/sql-wasm.wasm')),
}))

it('forgets the pump and its histories, those that there are, and nothing else', async () => {
  setItem('VEXAPUMP_INFO', '{"mode":1}')
  setItem('VEXAPUMP_HISTORY_TYPE_WARNING_UPDATE_TIME', '2027-01-01 08:00')
  const database = await openDatabase('vexapumpData')
  for (const table of ['warning_record', 'other']) {
    await database.execute(`CREATE TABLE ${table} (time TEXT)`)
    await database.execute(`INSERT INTO ${table} VALUES ('2027-01-01 07:00')`)
  }
  await clearCacheData()
  const rows = (table: string) => database.select(`SELECT * FROM ${table}`)
  expect([(await rows('warning_record')).length, (await rows('other')).length]).toEqual([0, 1])
  expect([getItem('VEXAPUMP_INFO'), getItem('VEXAPUMP_HISTORY_TYPE_WARNING_UPDATE_TIME')]).toEqual([
    '',
    '2027-01-01 08:00',
  ])
})
