import { expect, it, onTestFinished, vi } from 'vitest'
import { weighingsOf } from '../../../../server/bodyFat/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { comeBack, wakeAt } from '../../../../testing/wakeAt'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { pause } from '@/platform/pause'
import * as runtime from '@/platform/runtime'
import * as system from '@/platform/system'
import { pageUrl } from '@/platform/navigation'

const { getBodyFatData, getSteelyard, getEveryDayLatestWeightLineDoctor, removePpScaleData, syncData } =
  bodyFatEndpoints
const route = '/pages/ppscale/ppscale-data-list/ppscale-data-list'
const patient = () => servers.world.users.sample('patient')

it.each([
  ['3.5.4', 'ios', undefined, false],
  ['3.5.5', 'ios', undefined, true],
  ['3.5.5', 'android', 30, true],
  ['3.5.5', 'android', 31, false],
  ['3.5.6', 'android', 33, true],
] as const)('a shell %s on %s (API level %s) has the scale: %s', async (appVersion, platform, androidApiLevel, has) => {
  vi.spyOn(runtime, 'appVersions').mockResolvedValue({ appid: '', appVersion, wgtVersion: '' })
  const info = await system.systemInfo()
  vi.spyOn(system, 'systemInfo').mockResolvedValue({ ...info, platform, ...(androidApiLevel && { androidApiLevel }) })
  const app = await openApp(route, { as: 'patient' })
  await app.sees(has ? '手动录入' : '请您更新到最新版使用该功能')
  expect(servers.sentTo(getBodyFatData).length > 0).toBe(has)
})

it('shows a counselor the patient’s records alone', async () => {
  Object.assign(weighingsOf(patient())[0] ?? {}, { ppWeightKg: '72.05' })
  const app = await openApp(pageUrl(route, { type: 'doctorManagePatient', BbsuserId: patient().id }), {
    as: 'counselor',
  })
  await app.sees('72.1')
  await eventually(() =>
    expect(servers.sentTo(getEveryDayLatestWeightLineDoctor)).toMatchObject([{ patbbs: String(patient().id) }]),
  )
  expect(servers.sentTo(getSteelyard)).toEqual([])
  expect(app.text()).not.toMatch(/绑定体脂秤|手动录入/)
})

it('keeps a weight that is entered by hand, from near the latest one, and deletes it', async () => {
  Object.assign(weighingsOf(patient())[0] ?? {}, { ppWeightKg: 64.2 })
  const app = await openApp(route, { as: 'patient' })
  const before = weighingsOf(patient()).length
  await app.tap('手动录入')
  const ruler = () => document.querySelector<HTMLElement>('[role=slider]')
  const chosen = () => document.querySelector<HTMLInputElement>('input[aria-label=体重]')?.value
  await eventually(() => expect(ruler()?.getAttribute('aria-valuenow')).toBe('64'))
  await app.tap('保存')
  await eventually(() => expect(app.toasts).toContain('请选择体重'))
  ruler()?.click()
  await eventually(() => expect(chosen()).toBe('64'))
  ruler()?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }))
  await eventually(() => expect(chosen()).toBe('65'))
  await app.type('--', '64。5') // the ruler must not round it to a tick
  await app.tap('加1')
  await eventually(() => expect(ruler()?.getAttribute('aria-valuenow')).toBe('65.5'))
  ruler()?.querySelector('.ruler__strip')?.dispatchEvent(new Event('scroll'))
  await app.tap('保存')
  await app.sees('新')
  const asked = servers.sentTo(getBodyFatData).length
  comeBack()
  await eventually(() => expect(servers.sentTo(getBodyFatData).length).toBeGreaterThan(asked))
  await pause(50)
  expect(document.querySelector('.weighing-row .van-tag')).not.toBeNull()
  expect(servers.sentTo(syncData)).toMatchObject([
    {
      time: expect.stringMatching(/^2024-03-05 10:00:/),
      ppWeightKg: 65.5,
      datasource: 'manual',
      ppBodyfatPercentage: '0.0',
    },
  ])
  document.querySelector<HTMLElement>('.weighing-row')?.click()
  await app.sees('日期：2024-03-05 10:00')
  expect(document.querySelectorAll('.grade-tag')).toHaveLength(9)
  expect([...document.querySelectorAll('.grade-tag')].every((tag) => tag.textContent.trim() === '无')).toBe(true)
  await app.tap('删除')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe(route.slice(1)))
  await eventually(() => expect(weighingsOf(patient())).toHaveLength(before))
  expect(document.querySelector('.weighing-row .van-tag')).toBeNull()
})

it.each([
  ['Asia/Tokyo', 'patient', '2024-03-05', '11:00'],
  ['Europe/Berlin', 'counselor', '2024-03-05', '03:00'],
  ['America/Los_Angeles', 'patient', '2024-03-04', '18:00'],
  ['America/Los_Angeles', 'counselor', '2024-03-04', '18:00'],
] as const)(
  'in %s a %s’s weight is stored once, with the time that the phone shows: %s %s',
  async (zone, as, day, clock) => {
    vi.stubEnv('TZ', zone)
    onTestFinished(() => void vi.unstubAllEnvs())
    const stored = weighingsOf(servers.world.users.sample(as))
    const app = await openApp(pageUrl(route, { type: as === 'counselor' ? 'doctor' : 'patient' }), { as })
    const before = stored.length
    await app.tap('手动录入')
    await app.type('--', '64.5')
    servers.faults.next(syncData, { answerLost: true })
    await app.tap('保存')
    await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))
    await app.tap('保存')
    await app.sees('新')
    await app.sees(`${day} ${clock}`)
    expect(stored).toHaveLength(before + 1)
    expect(stored[0]?.time).toBe(`${day} ${clock}:00`)

    await app.tap('体重统计')
    await app.sees(`${day}：体重 64.5`)
    await app.tap('体重列表')
    document.querySelector<HTMLElement>('.weighing-row')?.click()
    await app.sees(`日期：${day} ${clock}`)
  },
)

it('keeps the evening of a weight that is sent the next morning', async () => {
  const form = '/pages/ppscale/ppscale-data-manual/ppscale-data-manual'
  vi.setSystemTime(new Date(2024, 2, 5, 23, 50))
  const first = await openApp(form, { as: 'patient' })
  await first.type('--', '64.5')
  servers.faults.next(syncData, { offline: true })
  await first.tap('保存')
  await eventually(() => expect(first.toasts.at(-1)).toMatch('网络连接不稳定'))
  vi.setSystemTime(new Date(2024, 2, 6, 7))
  const app = await openApp(form, { as: 'patient' })
  await app.sees('已恢复上次未保存的内容')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(servers.sentTo(syncData).at(-1)).toMatchObject({ time: '2024-03-05 23:50:00', ppWeightKg: 64.5 })
})

it('gives a weight the time at which it was typed, however long the form has been open', async () => {
  vi.setSystemTime(new Date(2024, 2, 5, 23, 50))
  const app = await openApp('/pages/ppscale/ppscale-data-manual/ppscale-data-manual', { as: 'patient' })
  await app.sees('2024-03-05 23:50')
  wakeAt('2024-03-06 07:10')
  await app.sees('2024-03-06 07:10')
  await app.type('--', '64.5')
  wakeAt('2024-03-06 07:40')
  await app.tap('保存')
  await app.sees('保存成功')
  expect(servers.sentTo(syncData).at(-1)).toMatchObject({ time: '2024-03-06 07:10:00', ppWeightKg: 64.5 })
})

it('looks for a lost weight of long ago no longer than there are others', async () => {
  const [latest] = weighingsOf(patient())
  const data = Array.from({ length: 50 }, (_, id) => ({ ...latest, id: id + 1 }))
  const app = await openApp('/pages/ppscale/ppscale-data-manual/ppscale-data-manual', { as: 'patient' })
  await app.type('--', '64.5')
  await app.tap('2024-03-05 10:00')
  await app.tap('2023年')
  await app.tap('确认')
  servers.faults.next(syncData, { offline: true })
  await app.tap('保存')
  await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))
  const before = servers.sentTo(getBodyFatData).length
  servers.faults.next(getBodyFatData, { body: JSON.stringify({ code: 200, data }), times: 9 })
  await app.tap('保存')
  await app.sees('保存成功')
  expect(servers.sentTo(getBodyFatData).length).toBeLessThan(before + 9)
})

it('deletes a record once though the answer to it was lost', async () => {
  const [top] = weighingsOf(patient())
  const before = weighingsOf(patient()).length
  servers.faults.next(removePpScaleData, { answerLost: true })
  const app = await openApp(
    pageUrl('/pages/ppscale/ppscale-data-detail/ppscale-data-detail', { id: Number(top?.id) }),
    {
      as: 'patient',
    },
  )
  for (const _ of ['lost', 'found out']) {
    await app.tap('删除')
    await app.tap('确定')
    await eventually(() => expect(document.querySelector('.card-screen[inert]')).toBeNull())
  }
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  expect(weighingsOf(patient())).toHaveLength(before - 1)
  expect(servers.sentTo(removePpScaleData)).toHaveLength(1)
})
