import { afterEach, beforeEach, expect, it } from 'vitest'
import { inviteEndpoints as endpoints } from '@/api/invite'
import { provideSimulators } from '../../../../simulators'
import { calls } from '../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../testing/app'

const page = '/pages/activity/share-invite-fission/share-invite-fission'
let remove = () => {}
beforeEach(() => (remove = provideSimulators()))
afterEach(() => remove())

const cards = () => calls.filter(({ method }) => method === 'share').map((call) => JSON.stringify(call))
const latest = () => cards().at(-1) ?? ''

it('tells a patient before a card goes out that earns nothing', async () => {
  const app = await openApp(page, { as: 'patient' })
  await app.tap('活动规则')
  await app.sees('2、相关声明')
  await app.tap('返回')
  expect(servers.sentTo(endpoints.InsertInviteLaunch)).toEqual([])

  const before = cards().length
  servers.faults.next(endpoints.InsertInviteLaunch, { status: 500 })
  await app.tap('立即邀请')
  await app.tap('稍后再试')
  expect(cards()).toHaveLength(before)

  await app.tap('立即邀请')
  await eventually(() => expect(cards()).toHaveLength(before + 1))
  expect(latest()).toMatch(/shop-main\?inviteLaunchID=[1-9]/)
  expect(latest()).toContain('我在沃岚糖小帆控糖，送你一份新人礼包')
})

it('tells a patient that no activity is on', async () => {
  servers.shop.onGet(endpoints.GetInviteRule, () => null)
  const app = await openApp(page, { as: 'patient' })
  await app.sees('现在没有进行中的活动')
  const before = cards().length
  await app.tap('立即邀请')
  await app.sees('现在没有进行中的邀请活动，好友通过这张卡片注册，您得不到优惠券。')
  expect(cards()).toHaveLength(before)
})

it("shares a counselor's card under no id, and asks for none", async () => {
  servers.faults.next(endpoints.GetInviteRule, { status: 500 })
  const app = await openApp(page, { as: 'counselor' })
  const before = cards().length
  await app.tap('立即邀请')
  await eventually(() => expect(cards()).toHaveLength(before + 1))
  expect(latest()).toMatch(/inviteLaunchID=0"/)
  expect(latest()).toContain('我在用沃岚糖小帆管理血糖，送你新人控糖大礼包~')
  expect(servers.sentTo(endpoints.InsertInviteLaunch)).toEqual([])
})

it('asks a guest to log in, and does not speak of a login that has ended', async () => {
  remove() // no one-key login
  const app = await openApp(page)
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  expect(app.toasts).toEqual([])
  expect(servers.sentTo(endpoints.GetInviteAmount)).toEqual([])
})
