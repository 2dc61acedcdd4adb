/*
 * Checks how the histories of a pump are kept on the phone: what replaces them, what survives a
 * new start, and that they go when another user comes. A real SQL database runs in Node over a
 * simulated IndexedDB. Each test starts signed in as the patient and with an emptied cache.
 */
import 'fake-indexeddb/auto'
import { fileURLToPath } from 'node:url'
import { beforeEach, expect, it, vi } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { pause } from '@/platform/pause'
import { getItem, setItem } from './storage'
import { setToken } from './token'
import { clearCacheData, readHistory, replaceHistory } from './vexapumpUtil'

// Node loads the wasm file from disk, so the address that the bundler would give is replaced by a
// path.
vi.mock('sql.js/dist/sql-wasm.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('sql.js/dist/sql-wasm.wasm')),
}))

const servers = useLocalServers()
const bolus = { totalCount: 2, number: 1, time: '2027-01-01 08:00', dosage: '6.50', mode: '01', duration: 1 }
const alarm = { totalCount: 1, number: 1, time: '2027-01-01 07:00', state: '01' }

beforeEach(async () => {
  servers.signIn('patient')
  await clearCacheData()
})

it('keeps the last complete reading of each kind, with every digit, also after the app has started anew', async () => {
  await replaceHistory('warning_record', [alarm])
  await replaceHistory('big_dosage_record', [bolus, { ...bolus, number: 2 }])
  await replaceHistory('big_dosage_record', [bolus])
  // Drops the loaded modules. The new import holds nothing in memory, so what it reads must come
  // from what was stored.
  vi.resetModules()
  const { readHistory } = await import('./vexapumpUtil')
  expect(await readHistory('big_dosage_record')).toMatchObject([bolus])
  expect(await readHistory('warning_record')).toMatchObject([alarm])
  expect(await readHistory('day_total_record')).toEqual([])
})

it('keeps the earlier records when new ones cannot be kept', async () => {
  await replaceHistory('warning_record', [alarm])
  // An object cannot be stored as a time. The valid record before it must not stay either, or a
  // failed reading would leave a mixture.
  const broken = { ...alarm, time: {} }
  await expect(replaceHistory('warning_record', [alarm, broken])).rejects.toThrow()
  expect(await readHistory('warning_record')).toHaveLength(1)
})

it('shows nobody the records of somebody else whose login has ended by itself', async () => {
  await replaceHistory('warning_record', [alarm])
  servers.signIn('newUser')
  expect(await readHistory('warning_record')).toEqual([])
  // Empty for the patient too: the records were removed when the other user read, not just hidden.
  servers.signIn('patient')
  expect(await readHistory('warning_record')).toEqual([])
})

it('keeps nothing of a patient on the phone once somebody else logs in without a logout before', async () => {
  setToken(servers.issueToken(servers.world.users.sample('patient')))
  await replaceHistory('warning_record', [alarm])
  const { openDatabase } = await import('@/platform/database') // the one of the app, which has started anew meanwhile
  const database = await openDatabase('vexapumpData')
  // Reads the table directly, because `readHistory` would not tell whether records are gone or
  // only withheld.
  const left = () => database.select('SELECT * FROM warning_record')
  setToken(servers.issueToken(servers.world.users.sample('patient')))
  // A new token of the same user must remove nothing; the pause gives a wrong removal time to
  // happen.
  await pause(20)
  expect(await left()).toHaveLength(1)
  setToken(servers.issueToken(servers.world.users.sample('counselor')))
  await vi.waitFor(async () => expect(await left()).toEqual([]))
})

it('shows nobody the records of the user whose place they have taken in another tab', async () => {
  setToken(servers.issueToken(servers.world.users.sample('patient')))
  await replaceHistory('warning_record', [alarm])
  // Fresh modules play the second tab: they share the storage with the first one, but none of its
  // variables.
  vi.resetModules()
  const otherTab = { ...(await import('./token')), ...(await import('./vexapumpUtil')) }
  otherTab.setToken(servers.issueToken(servers.world.users.sample('newUser')))
  expect(await otherTab.readHistory('warning_record')).toEqual([])
  expect(await readHistory('warning_record')).toEqual([])
})

it('forgets the pump and its histories, and nothing else', async () => {
  setItem('VEXAPUMP_INFO', '{"mode":1}')
  setItem('VEXAPUMP_HISTORY_TYPE_WARNING_UPDATE_TIME', '2027-01-01 08:00')
  await replaceHistory('warning_record', [alarm])
  // Of the two stored values only the pump's own goes; the time of the last update stays, though
  // its name begins alike.
  await clearCacheData()
  expect(await readHistory('warning_record')).toEqual([])
  expect([getItem('VEXAPUMP_INFO'), getItem('VEXAPUMP_HISTORY_TYPE_WARNING_UPDATE_TIME')]).toEqual([
    '',
    '2027-01-01 08:00',
  ])
})
