import 'fake-indexeddb/auto'
import { fileURLToPath } from 'node:url'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSimulators, simulators } from '../../../../simulators'
import { worn } from '../../../../simulators/plugins/pump'
import { createPump } from '../../../../simulators/pump/pump'
import { eventually, openApp, servers } from '../../../../testing/app'
import { type PumpRecord, vexaPumpEndpoints } from '@/api/vexaPump'
import { events } from '@/common/events'
import { clear, getItem, setItem } from '@/common/storage'
import { clearCacheData, readHistory } from '@/common/vexapumpUtil'
import { pageUrl } from '@/platform/navigation'
import { removeArrDuplicate, timeSortDesc } from './historyKinds'

vi.mock('sql.js/dist/sql-wasm.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('sql.js/dist/sql-wasm.wasm')),
}))

const route = '/pages/vexapump/vexapump-data-history/vexapump-data-history'
const { bleAddress } = worn.pump
const number = 'AI12258'

let remove: () => void
beforeEach(async () => {
  remove = provideSimulators()
  await clearCacheData()
})
afterEach(() => {
  worn.pump = createPump()
  remove()
})

const open = (type: 'HISTORY_TYPE_DAY_TOTAL' | 'HISTORY_TYPE_BIG_DOSAGE' | 'HISTORY_TYPE_WARNING') =>
  openApp(pageUrl(route, { type, bleAddress, number }), { as: 'patient' })
const rows = () => [...document.querySelectorAll('.pump-rows li')].map((row) => row.textContent?.replace(/\s+/g, ' '))
/** The tests' clock. */
const today = '2024-03-05'

it('reads all boluses, keeps them with every digit and sends them', async () => {
  worn.pump.boluses = [
    { at: new Date(`${today}T00:01`), mode: 1, minutes: 1, dose: 5 },
    { at: new Date(`${today}T00:02`), mode: 3, minutes: 90, dose: 1275 },
  ]
  const app = await open('HISTORY_TYPE_BIG_DOSAGE')
  await app.sees('还没有读取记录')
  await Promise.all([app.tap('同步'), app.tap('同步')])
  await eventually(() => expect(app.toasts).toEqual(['同步成功']))
  const shown = [`${today} 00:02 时长: 90 min12.75 U双波`, `${today} 00:01 时长: 1 min0.05 U常规`]
  expect(rows()).toEqual(shown)
  expect(servers.sentTo(vexaPumpEndpoints.syncLargedoseData)).toMatchObject([
    {
      number,
      data: [
        { totalCount: 2, number: 2, time: `${today} 00:02`, duration: 90, mode: '03', dosage: '12.75' },
        { totalCount: 2, number: 1, time: `${today} 00:01`, duration: 1, mode: '01', dosage: '0.05' },
      ],
    },
  ])

  await open('HISTORY_TYPE_BIG_DOSAGE')
  await eventually(() => expect(rows()).toEqual(shown))
})

it('loses no bolus to another of the same minute, even of the same dose', async () => {
  const at = new Date(`${today}T00:01`)
  worn.pump.boluses = [
    { at, mode: 1, minutes: 1, dose: 200 },
    { at, mode: 2, minutes: 60, dose: 200 },
    { at, mode: 2, minutes: 90, dose: 200 },
    { at, mode: 1, minutes: 1, dose: 200 },
  ]
  const app = await open('HISTORY_TYPE_BIG_DOSAGE')
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步成功']))
  const kept = (await readHistory<PumpRecord>('big_dosage_record')).map(({ mode, duration }) => [mode, duration])
  expect(kept).toEqual([
    ['01', 1],
    ['02', 60],
    ['02', 90],
    ['01', 1],
  ])
  expect(rows()).toHaveLength(4)
})

it('keeps the earlier records when the connection breaks, and neither loses nor doubles one at the next try', async () => {
  const app = await open('HISTORY_TYPE_DAY_TOTAL')
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步成功']))
  const before = rows()
  expect(before).toHaveLength(14)

  worn.pump.dayTotals = [...worn.pump.dayTotals, { day: new Date(), dose: 1234 }]
  simulators.pump.next.link = 'lost'
  await app.tap('同步')
  await eventually(() => expect(app.toasts.at(-1)).toBe('与胰岛素泵的连接已断开'))
  expect([rows(), servers.sentTo(vexaPumpEndpoints.syncDailyamountData).length]).toEqual([before, 1])

  simulators.pump.next.link = 'ok'
  await app.tap('同步')
  await eventually(() => expect(app.toasts.at(-1)).toBe('同步成功'))
  expect(rows()).toEqual([`${today} 12.34 U`, ...before])
})

it('never dates earlier records with the time of a reading that could not be kept', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const key = 'VEXAPUMP_HISTORY_TYPE_WARNING_UPDATE_TIME'
  setItem(key, '2024-03-01 08:00')
  const app = await open('HISTORY_TYPE_WARNING')
  await app.sees('还没有读取记录')
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步成功']))
  vi.restoreAllMocks()
  expect([rows().length, getItem(key)]).toEqual([3, '2024-03-01 08:00'])
})

it('shows nothing of a user whose login has ended, and all of it when they are back', async () => {
  const app = await open('HISTORY_TYPE_WARNING')
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['同步成功']))
  clear()
  events.emit('LoginOut', {})
  await eventually(() => expect(rows()).toEqual([]))
  servers.signIn('patient')
  events.emit('refreshIndexPage', {})
  await eventually(() => expect(rows()).toHaveLength(3))
})

it('says why nothing was read or sent', async () => {
  simulators.pump.next.records = 'none'
  const app = await open('HISTORY_TYPE_WARNING')
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['无记录']))

  simulators.bluetooth.next.state = 'off'
  await app.tap('同步')
  await eventually(() => expect(app.toasts.at(-1)).toBe('手机蓝牙已关闭,请开启蓝牙'))

  Object.assign(simulators.bluetooth.next, { state: 'on' })
  simulators.pump.next.records = 'some'
  servers.faults.next(vexaPumpEndpoints.syncWarningData, { code: 500, tips: '您没有绑定该胰岛素泵' })
  await app.tap('同步')
  await eventually(() => expect(app.toasts.at(-1)).toBe('同步失败：您没有绑定该胰岛素泵'))
  expect(rows()).toHaveLength(3)
})

it('asks for a pump first', async () => {
  const app = await openApp(pageUrl(route, { type: 'HISTORY_TYPE_WARNING' }), { as: 'patient' })
  await app.tap('同步')
  await eventually(() => expect(app.toasts).toEqual(['请先绑定设备,然后同步']))
})

it('sorts the newest first and drops what stands there twice', () => {
  const record = (time: string, dosage: string, number: number) => ({ totalCount: 4, number, time, dosage })
  const sorted = timeSortDesc([
    record('2026-12-31 23:59', '1.00', 1),
    record('2027-01-01 00:01', '2.00', 2),
    record('2026-12-31 23:59', '1.00', 3),
    record('2026-12-31 23:59', '1.50', 4),
  ])
  expect(removeArrDuplicate(sorted, 'time', 'dosage').map(({ number }) => number)).toEqual([2, 1, 4])
})
