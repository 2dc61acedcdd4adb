/*
 * Drives the blood pressure entry page through the running app against simulated servers. A test
 * opens the page, picks values, taps 保存 and then compares toasts, sent requests and the patient's
 * stored readings. `stored()` asks the simulated world anew at every call, and some tests change
 * its records directly to play the part of another phone. Faults are queued right before the tap
 * whose request they must hit. A save that fails has to leave the page open with its entries, and
 * a repeated save must not create a second reading.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import type { Fault } from '../../../../server/core/faults'
import { pressuresOf } from '../../../../server/bloodPressure/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { bloodPressureEndpoints, type BloodPressureRecord } from '@/api/bloodPressure'
import { events } from '@/common/events'
import { pageUrl } from '@/platform/navigation'

const route = 'pages/patient/patient-bloodpressure-info/patient-bloodpressure-info'
const { createBloodPressures, listBloodPressures, setBloodPressures } = bloodPressureEndpoints
const stored = () => pressuresOf(servers.world.users.sample('patient'))

let refreshed: number
// The result of `events.on` is returned because Vitest calls a function returned from `beforeEach`
// once the test is over.
beforeEach(() => {
  refreshed = 0
  return events.on('refreshBloodpressure', () => refreshed++)
})

type App = Awaited<ReturnType<typeof openApp>>

/**
 * Without `value` the picker is confirmed just as it opened, so the field takes whatever the
 * picker proposed.
 */
async function pick(app: App, field: string, value?: string) {
  await app.tap(field)
  if (value) await app.tap(value)
  await app.tap('确认')
}

it('asks for each value in its turn and saves a new reading', async () => {
  const app = await openApp(`/${route}`, { as: 'patient' })
  // Each pass saves first, expects the fault, and only then fills the field that cures it. 72 over
  // 72 is refused because the upper value must be higher; lowering the second to 71 lets the check
  // move on to the heart rate.
  for (const [fault, field, value] of [
    ['请选择日期', '日期', undefined],
    ['请输入收缩压', '收缩压', '72'],
    ['请输入舒张压', '舒张压', '72'],
    ['收缩压应高于舒张压', '舒张压', '71'],
    ['请输入心率', '心率', '70'],
  ] as const) {
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toBe(fault))
    await pick(app, field, value)
  }
  // Five refused saves must not have sent anything.
  expect(servers.sentTo(createBloodPressures)).toEqual([])
  await app.tap('保存')
  await app.sees('新增成功')
  // The time is the one the date picker opened with, since the loop confirmed it without choosing.
  expect(servers.sentTo(createBloodPressures)).toEqual([
    { pressureTime: '2024-03-05 10:00', high: 72, low: 71, heartRate: 70, remark: '', selfPressure: true },
  ])
  expect(refreshed).toBe(1)
  expect(app.screen()).not.toBe(route)
})

it.each([
  ['near the latest reading', 'patient', { high: 131, low: 84, heartRate: 77 }],
  ['on usual values for who has none', 'newUser', { high: 120, low: 80, heartRate: 70 }],
] as const)('opens its pickers %s', async (_, account, values) => {
  const [latest] = stored()
  // The page starts from the first reading with a truthy `selfPressure`, so the latest one is
  // marked as the patient's own. The row for `newUser` must still get 120, 80 and 70, as this
  // reading belongs to another account.
  Object.assign(latest ?? {}, { high: 131, low: 84, heartRate: 77, selfPressure: 1 })
  const app = await openApp(`/${route}`, { as: account })
  await eventually(() => expect(document.querySelector('.pressure-fields')).toBeTruthy())
  for (const field of ['日期', '收缩压', '舒张压', '心率']) await pick(app, field)
  await app.tap('保存')
  await app.sees('新增成功')
  expect(servers.sentTo(createBloodPressures)).toEqual([expect.objectContaining(values)])
})

it('stores a reading once though the answer to it was lost', async () => {
  const app = await openApp(`/${route}`, { as: 'patient' })
  const before = stored().length
  for (const field of ['日期', '收缩压', '舒张压', '心率']) await pick(app, field)
  // The server stores the reading, but the app sees a failed request and cannot know that it
  // arrived.
  servers.faults.next(createBloodPressures, { answerLost: true })
  await app.tap('保存')
  await eventually(() => expect(stored()).toHaveLength(before + 1))
  // The second tap has to wait until the screen is no longer inert, which is when the first save
  // has ended.
  await eventually(() => expect(document.querySelector('.card-screen[inert]')).toBeNull())
  // After the failure the page is still open and no list has been told to refresh.
  expect([app.screen(), refreshed]).toEqual([route, 0])
  await app.tap('保存')
  await app.sees('新增成功')
  // Still one more than before: the second save recognised the stored reading instead of adding
  // another.
  expect(stored()).toHaveLength(before + 1)
})

it.each<[string, Fault, string]>([
  ['arrived', { answerLost: true }, '上次填写的内容已保存'],
  ['never arrived', { offline: true }, '已恢复上次未保存的内容'],
])('knows at the next opening of a reading that %s', async (_, fault, notice) => {
  const first = await openApp(`/${route}`, { as: 'patient' })
  const before = stored().length
  for (const field of ['日期', '收缩压', '舒张压', '心率']) await pick(first, field)
  servers.faults.next(createBloodPressures, fault)
  await first.tap('保存')
  await eventually(() => expect(first.toasts.at(-1)).toMatch('网络连接不稳定'))
  // Three hours pass between the two openings. The last assertion of this test then shows that the
  // reading keeps 10:00, when it was entered, and does not move to 13:00.
  vi.setSystemTime(new Date(2024, 2, 5, 13))
  const app = await openApp(`/${route}`, { as: 'patient' })
  await app.sees(notice)
  // Only the reading that never arrived needs another save; for the other one the notice is all,
  // and both cases end with exactly one new reading.
  if (fault.offline) {
    await app.tap('保存')
    await app.sees('新增成功')
  }
  expect(stored()).toHaveLength(before + 1)
  expect(stored()[0]?.pressureTime).toMatch('2024-03-05 10:00')
})

// All rows are the same instant, 02:00 UTC: Tokyo is nine hours ahead, Berlin one hour ahead in
// winter, and Los Angeles eight hours behind, so there it is still the day before.
it.each([
  ['Asia/Tokyo', '2024-03-05 11:00'],
  ['Europe/Berlin', '2024-03-05 03:00'],
  ['America/Los_Angeles', '2024-03-04 18:00'],
])(
  'in %s a reading is stored once, at %s as the phone shows, and is not moved by a correction',
  async (zone, shown) => {
    vi.stubEnv('TZ', zone)
    onTestFinished(() => void vi.unstubAllEnvs())
    const first = await openApp(`/${route}`, { as: 'patient' })
    for (const field of ['日期', '收缩压', '舒张压', '心率']) await pick(first, field)
    servers.faults.next(createBloodPressures, { answerLost: true })
    await first.tap('保存')
    await eventually(() => expect(first.toasts.at(-1)).toMatch('网络连接不稳定'))
    // Finding the reading whose answer was lost must also work where the phone's zone differs from
    // the server's; otherwise this save would add a second one.
    await first.tap('保存')
    await first.sees('新增成功')
    // Compared by its beginning, because stored times carry seconds while `shown` ends at the
    // minutes.
    const entered = stored().filter(({ pressureTime }) => pressureTime.startsWith(shown))
    expect(entered).toHaveLength(1)

    // The first pass changes only the remark, so the time must stay as it was. The second picks 30
    // minutes: `replace` swaps the first ":00", turning "2024-03-05 11:00" into "2024-03-05
    // 11:30:00".
    for (const [change, time] of [
      [undefined, `${shown}:00`],
      ['30分', shown.replace(':00', ':30:00')],
    ]) {
      const app = await openApp(pageUrl(`/${route}`, { info: entered[0] }), { as: 'patient' })
      await app.sees(`日期 ${shown}`)
      if (change) await pick(app, '日期', change)
      await app.type('请输入备注(选填)', '坐着量的')
      await app.tap('保存')
      await app.sees('修改成功')
      expect(entered[0]).toMatchObject({ pressureTime: time, remark: '坐着量的' })
    }
  },
)

it('asks for all values again once what was restored is given up', async () => {
  const first = await openApp(`/${route}`, { as: 'patient' })
  for (const field of ['日期', '收缩压', '舒张压', '心率']) await pick(first, field)
  // Opening the page again restores the draft. After 放弃 only the date is picked, so the next
  // complaint must be about the upper value, which proves that the restored values are gone.
  const app = await openApp(`/${route}`, { as: 'patient' })
  await app.tap('放弃')
  await pick(app, '日期')
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请输入收缩压'))
})

it('edits a meter’s reading of somebody else, whole, with a value that nobody can pick', async () => {
  const record = stored().find(({ dataSource }) => dataSource !== 82) as BloodPressureRecord
  // 215 lies outside what the picker offers, and `selfPressure: 0` makes it a reading of somebody
  // else, hence the ticked checkbox below.
  Object.assign(record, { high: 215, selfPressure: 0 })
  // A copy, because saving changes the stored record itself and the expectation needs its values
  // from before.
  const shown = structuredClone(record)
  const app = await openApp(pageUrl(`/${route}`, { info: record }), { as: 'patient' })
  expect(document.querySelector('[role=checkbox]')?.getAttribute('aria-checked')).toBe('true')
  // Opening and confirming the picker must not replace 215 with the nearest value on offer.
  await pick(app, '收缩压')
  await app.type('请输入备注(选填)', '爬楼后')
  servers.faults.next(setBloodPressures, { code: 500, tips: '请稍后再试' })
  await app.tap('保存')
  await app.sees('请稍后再试')
  await app.tap('保存')
  await app.sees('修改成功')
  // The whole record is sent, with its other fields as they were; only the remark is new, and 0
  // has become `false`.
  expect(servers.sentTo(setBloodPressures).at(-1)).toEqual({
    ...shown,
    selfPressure: false,
    remark: '爬楼后',
  })
})

it('corrects the oldest reading without the list, which may have many pages', async () => {
  const record = stored().at(-1) as BloodPressureRecord
  const app = await openApp(pageUrl(`/${route}`, { info: record }), { as: 'patient' })
  await pick(app, '心率', '93')
  // The list stays unreachable during the save, so a success proves that the correction does not
  // depend on it.
  servers.faults.next(listBloodPressures, { offline: true, times: 99 })
  await app.tap('保存')
  await app.sees('修改成功')
  expect(record.heartRate).toBe(93)
})

it('leaves what another phone has corrected meanwhile, and says when the reading is gone', async () => {
  const record = stored()[12] as BloodPressureRecord
  const app = await openApp(pageUrl(`/${route}`, { info: record }), { as: 'patient' })
  await pick(app, '心率', '93')
  const corrected = { high: 141, pressureTime: '2024-01-02 07:30:00', remark: '爬楼后', selfPressure: false }
  // Changed after the page was opened, so the form now holds outdated values next to the one the
  // user has picked.
  Object.assign(record, corrected)
  servers.faults.next(setBloodPressures, { code: 500, tips: '请稍后再试' })
  await app.tap('保存')
  await app.sees('请稍后再试')
  // The failed save has already brought the other phone's time into the form.
  await app.sees('日期 2024-01-02 07:30')
  // A second foreign change between the two attempts must survive as well: of the user's side only
  // the heart rate 93 is written.
  record.low = 79
  await app.tap('保存')
  await app.sees('修改成功')
  expect(record).toMatchObject({ ...corrected, low: 79, heartRate: 93 })

  const later = await openApp(pageUrl(`/${route}`, { info: record }), { as: 'patient' })
  // The reading disappears while the page showing it is open; the save is refused and the page
  // stays.
  stored().splice(stored().indexOf(record), 1)
  await later.tap('保存')
  await later.sees('内容已被删除，无法保存')
  expect(later.screen()).toBe(route)
})
