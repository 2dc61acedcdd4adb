import { expect, it, onTestFinished, vi } from 'vitest'
import { monitorDataOf } from '../../../server/bodyMonitor/data'
import { eventually, openApp, servers } from '../../../testing/app'
import { bodyMonitorEndpoints } from '@/api/bodyMonitor'
import { pageUrl } from '@/platform/navigation'

const list = 'pages/body-physical/body-physical-list/body-physical-list'
const { createBodyMonitorData, delBodyMonitorData } = bodyMonitorEndpoints
const stored = () => monitorDataOf(servers.world.users.sample('patient'))

it('keeps value and time of each kind apart and sends the chosen one', async () => {
  const app = await openApp(`/${list}`, { as: 'patient' })
  await app.tap('录入数据')
  await app.tap('保存数据')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请选择数据类型'))
  await app.tap('数据类型：')
  await app.tap('糖化血红蛋白')
  await app.tap('保存数据')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请填写糖化血红蛋白值'))
  await app.tap('时间：')
  await app.tap('确认')
  await app.tap('数据类型：')
  await app.tap('尿微量白蛋白')
  await app.type('请输入尿微量白蛋白', '0')
  await app.tap('保存数据')
  await eventually(() => expect(app.toasts.at(-1)).toBe('请选择尿微量白蛋白时间'))
  await app.tap('时间：')
  await app.tap('确认')
  await app.tap('保存数据')
  await eventually(() => expect(app.screen()).toBe(list))
  const time = expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/) as string
  expect(servers.sentTo(createBodyMonitorData)).toEqual([{ monitorItemId: 2, monitorVal: 0, monitorDate: time }])
  await app.sees('0mg/L')
})

it.each([
  ['Asia/Tokyo', '2024-03-05 11:00'],
  ['America/Los_Angeles', '2024-03-04 18:00'],
])('in %s a value is stored once, with the time that the phone shows: %s', async (zone, shown) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  const app = await openApp(`/${list}`, { as: 'patient' })
  const before = stored().length
  await app.tap('录入数据')
  await app.tap('数据类型：')
  await app.tap('糖化血红蛋白')
  await app.type('请输入糖化血红蛋白值', '6.5')
  await app.tap('时间：')
  await app.tap('确认')
  servers.faults.next(createBodyMonitorData, { answerLost: true })
  await app.tap('保存数据')
  await eventually(() => expect(app.toasts.at(-1)).toMatch('网络连接不稳定'))
  await app.tap('保存数据')
  await eventually(() => expect(app.screen()).toBe(list))
  await app.sees(`6.5% ${shown}`)
  expect(stored()).toHaveLength(before + 1)
  expect(stored()[0]?.monitorDate).toMatch(shown)
})

it.each([false, true])('deletes a value once its owner is sure; the answer is lost: %s', async (answerLost) => {
  if (answerLost) servers.faults.next(delBodyMonitorData, { answerLost })
  const app = await openApp(`/${list}`, { as: 'patient' })
  const albumin = stored().find(({ monitorItemId }) => monitorItemId === 2)
  await app.tap('删除尿微量白蛋白')
  await app.tap('删除')
  await eventually(() => expect(app.text()).not.toContain('18.5mg/L'))
  expect(servers.sentTo(delBodyMonitorData)).toEqual([{ nid: albumin?.nid }])
  expect(app.text()).toContain('6.8%')
})

it('shows a counselor the patient’s values without a way to change them', async () => {
  const { id } = servers.world.users.sample('patient')
  const app = await openApp(pageUrl(`/${list}`, { bbsid: id, isSelf: 'true' }), { as: 'counselor' })
  await app.sees('6.8%')
  expect(app.text()).not.toContain('录入数据')
  expect(document.querySelector('.monitor-item button')).toBeNull()
})
