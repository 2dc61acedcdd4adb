import { beforeEach, expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { provideSimulators, simulators } from '../../../../../simulators'
import { events } from '@/common/events'
import { getRole, isLogin, setUserItem } from '@/common/storage'
import { clearCacheData } from '@/common/vexapumpUtil'
import { openPage, pageUrl, setTabBadge, tabMarks } from '@/platform/navigation'
import { appVersions } from '@/platform/runtime'

vi.mock('@/common/vexapumpUtil', () => ({ clearCacheData: vi.fn(async () => {}) }))
vi.mock('@/platform/runtime', { spy: true })

const menu = 'pages/my/setting/user-setting/user-setting'
const tab = 'pages/index/index/index'

/** All that the phone keeps. */
const kept = () => Object.values({ ...localStorage }).join('\n')

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
})

async function openMenu(as: 'patient' | 'counselor') {
  const app = await openApp(`/${tab}`, { as })
  await openPage(`/${menu}`)
  await app.sees('退出登录')
  return app
}

it.each([
  ['logs out', ['退出登录', '确定']],
  ['leaves the service', ['账户管理', '注销账户', '确定']],
])('%s without leaving anything of the user on the phone', async (_, taps) => {
  const { id, phone, userNumber } = servers.world.users.sample('patient')
  const app = await openMenu('patient')
  setUserItem('draft', { text: 'private' })
  setTabBadge(2, '3')
  const heard: string[] = []
  const off = events.on('LoginOut', () => heard.push('LoginOut'))
  for (const name of taps) await app.tap(name)
  await eventually(() => expect(app.screen()).toBe(tab))
  off()
  const traces = ['private', phone, String(id), String(userNumber)]
  expect(traces.filter((trace) => kept().includes(trace))).toEqual([])
  expect([isLogin(), getRole(), tabMarks.badges[2], heard]).toEqual([false, '3', undefined, ['LoginOut']])
})

it('closes the chat below it, once the user knows that what they have written there is lost', async () => {
  const { id } = servers.world.users.sample('counselor')
  const app = await openApp(pageUrl('/pages/chat/chat-detail/chat-detail', { toUserId: id }), { as: 'patient' })
  await app.sees('方案看到了')
  await app.type('消息', '我头晕')
  document.querySelector('form')?.requestSubmit() // it cannot be sent, as there is no connection
  await openPage(`/${menu}`)
  await app.tap('退出登录')
  await app.sees('还有1条消息可能没有发送成功，退出后会从这部手机上删除。')
  await app.tap('确定')
  await eventually(() => expect([app.screen(), app.text().includes('方案看到了')]).toEqual([tab, false]))
})

it('has rows of its own for counselors, and shows what is new line by line', async () => {
  const app = await openMenu('counselor')
  await app.sees('首页偏好设置')
  await app.sees('咨询师协议')
  await app.tap('版本信息')
  await app.sees('我知道了')
  await eventually(() => expect(document.querySelectorAll('dialog .rich-text br')).toHaveLength(2))
})

it('leads a guest through the login to where they wanted to go', async () => {
  const undo = provideSimulators()
  simulators.oneKeyLogin.next.login = 'counselor'
  const app = await openApp(`/${menu}`)
  expect(app.text()).not.toContain('退出登录')
  await app.tap('个人信息设置')
  await eventually(() => expect(app.screen()).toBe('pages/doctor/info/doctor-info'))
  undo()
})

it('shows users their picture who log in on the way to it', async () => {
  const undo = provideSimulators()
  simulators.oneKeyLogin.next.login = 'patient'
  const app = await openApp('/pages/my/my/my')
  await app.tap('设置')
  await app.tap('头像设置')
  await app.sees('上传头像')
  const { avatar } = servers.world.users.sample('patient')
  await eventually(() => expect(document.querySelector('.user-avatar-page img')?.getAttribute('src')).toContain(avatar))
  undo()
})

it.each([
  ['patient', '3.5.4', 1],
  ['patient', '3.5.3', 0],
  ['counselor', '3.5.4', 0],
] as const)('as %s with shell %s forgets %i insulin pumps', async (as, appVersion, times) => {
  vi.mocked(appVersions).mockResolvedValue({ appid: 'app', appVersion, wgtVersion: '3.5.14.1' })
  const app = await openMenu(as)
  await app.tap('退出登录')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe(tab))
  expect(clearCacheData).toHaveBeenCalledTimes(times)
  vi.mocked(appVersions).mockReset()
})
