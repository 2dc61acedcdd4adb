/*
 * Checks the choice of what the home tab shows: it is saved only when the server agrees, and
 * `refreshIndexPage` is sent once, after that. The second case covers loading, where a failure
 * must not look like a choice.
 */
import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { homeSchemeOf } from '../../../../../server/home/homeScheme'
import { homeEndpoints } from '@/api/home'
import { events } from '@/common/events'

const route = 'pages/my/setting/home-setting/home-setting'
const chosen = () => document.querySelector<HTMLInputElement>(':checked')?.value

it('saves what the home tab is about, and tells it', async () => {
  const reload = vi.fn()
  const off = events.on('refreshIndexPage', reload)
  const app = await openApp(`/${route}`, { as: 'counselor' })
  await eventually(() => expect(chosen()).toBe('0'))
  await app.tap('管理血压')
  servers.faults.next(homeEndpoints.setMainReportDisplayScheme, { offline: true })
  await app.tap('保存')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  expect(reload).not.toHaveBeenCalled()

  await app.tap('保存')
  await app.sees('设置成功')
  off()
  const { option } = homeSchemeOf(servers.world.users.sample('counselor'))
  expect([option, reload.mock.calls.length, app.screen()]).toEqual(['1', 1, route])
})

it('begins with the stored choice, and with none that it does not know', async () => {
  // The server answers with the number 1 where the types expect something else, hence the cast.
  // The option with the value '1' must still be selected.
  servers.newApi.onGet(homeEndpoints.getMainReportDisplayScheme, () => 1 as never)
  servers.faults.next(homeEndpoints.getMainReportDisplayScheme, { status: 500 })
  const app = await openApp(`/${route}`, { as: 'counselor' })
  await app.sees('加载失败')
  // Without a loaded choice nothing is selected and saving is not offered, so a failed load cannot
  // overwrite what is stored.
  expect([chosen(), app.text().includes('保存')]).toEqual([undefined, false])
  await app.tap('重试')
  await eventually(() => expect(chosen()).toBe('1'))
})
