import { expect, it, onTestFinished, vi } from 'vitest'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import { goBack, openPage, pageUrl } from '@/platform/navigation'
import { topScreen } from '@/platform/screens'
import { movePoints, pointsOf } from '../../../../server/shopPoints/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'

const scrollToEnd = useListEnds()

it('shows the balance that the opener knows, and later what the user has by then', async () => {
  const app = await openApp(pageUrl('/pages/shop/account/integral', { count: 0 }), { as: 'patient' })
  await app.sees('当前禾点 0 去使用禾点')
  await app.sees('禾点即将过期')
  expect(servers.sentTo(userInfo.allIntegral)).toEqual([])

  movePoints(servers.world.users.sample('patient'), '评价商品', 50)
  topScreen()?.hooks.emit('pullDown', undefined)
  await app.sees('评价商品')
  await eventually(() => expect(app.text()).not.toContain('当前禾点 0 '))
})

it('shows what the user has once they come back from spending it', async () => {
  const user = servers.world.users.sample('patient')
  const app = await openApp(pageUrl('/pages/shop/account/integral', { count: 50 }), { as: 'patient' })
  await app.sees('当前禾点 50 ')
  await openPage('/pages/shop/shop-exchange/shop-exchange')
  movePoints(user, '禾点兑换商品', -20)
  await goBack()
  await app.sees(`当前禾点 ${pointsOf(user)} `)
  await app.sees('禾点兑换商品')
})

it('leads a guest to the login, and then to their points', async () => {
  const app = await openApp('/pages/shop/account/integral')
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
  servers.signIn('patient')
  events.emit('LoginSuccess', {})
  await app.tap('返回')
  await app.sees(`当前禾点 ${pointsOf(servers.world.users.sample('patient'))} `)
  await app.sees('记录饮食')
})

it('misses nothing of the last hours where the phone is abroad', async () => {
  vi.stubEnv('TZ', 'America/New_York')
  onTestFinished(() => void vi.unstubAllEnvs())
  vi.setSystemTime(new Date('2024-03-05T10:00:00+08:00'))
  await openApp('/pages/shop/account/integral', { as: 'patient' })
  const loadDate = expect.stringMatching(/^2024-03-05 10:0/)
  await eventually(() => expect(servers.sentTo(userInfo.creditsLogList)).toMatchObject([{ loadDate }]))
})

it('reads on in the log as it was when it was opened', async () => {
  const app = await openApp('/pages/shop/account/integral', { as: 'patient' })
  await app.sees('记录饮食')
  vi.setSystemTime(Date.now() + 5_000)
  await scrollToEnd()
  await eventually(() => expect(servers.sentTo(userInfo.creditsLogList)).toHaveLength(2))
  const [first, second] = servers.sentTo(userInfo.creditsLogList) as { pageIndex: number; loadDate: string }[]
  expect(second).toMatchObject({ pageIndex: 2, loadDate: first?.loadDate })
})
