import { expect, it, vi } from 'vitest'
import { signFissionEndpoints as endpoints } from '@/api/signFission'
import { pageUrl } from '@/platform/navigation'
import { signFissionGivesMore, signFissionIsNearlyDone } from '../../../../server/signFission/scenarios'
import { piecesOf } from '../../../../server/shopCoupon/data'
import { signIn } from '../../../../server/signFission/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { wakeAt } from '../../../../testing/wakeAt'

const main = '/pages/activity/sign-fission/sign-fission-main/sign-fission-main'
const help = '/pages/activity/sign-fission/sign-fission-help/sign-fission-help'
const during = (time: string) => vi.setSystemTime(new Date(`2022-${time}`))
const signIns = () => servers.sentTo(endpoints.sign).length

it.each([
  ['in its last minute', '05-31T23:59:00', 'sign-fission-main', 1],
  ['right after its end', '06-01T00:00:01', 'sign-fission-finish', 0],
])('%s (%s) one comes to %s', async (_, time, screen, requests) => {
  during(time)
  const app = await openApp(main, { as: 'patient' })
  await eventually(() => expect(app.screen()).toContain(screen))
  await app.sees(requests ? '今日还可额外签到：' : '感谢您的关注与参与')
  expect(servers.sentTo(endpoints.xty)).toHaveLength(requests)
})

it.each([
  ['answered', {}, '+ 2'],
  ['answered, but the answer is lost', { answerLost: true }, '签到成功'],
])('signs in once a day when the server has %s', async (_, fault, news) => {
  during('05-10T10:00')
  const app = await openApp(main, { as: 'patient' })
  await app.sees('182/365')
  servers.faults.next(endpoints.sign, fault)
  await app.tap('立即签到 X2')
  await app.sees(news)
  await app.tap('我知道了，明天继续签到')
  await app.sees('184/365')
  await app.sees('2/10')
  await app.tap('立即签到 X2')
  expect(app.toasts).toContain('今日已经签到')
  expect(signIns()).toBe(1)

  during('05-11T10:00')
  const nextDay = await openApp(main, { as: 'patient' })
  await nextDay.sees('0/10')
})

it('offers the next day, also where the answer of the day before comes in it', async () => {
  during('05-10T23:59:58+08:00')
  const app = await openApp(main, { as: 'patient' })
  servers.main.on(endpoints.sign, async (_, user) => {
    const gain = signIn(user)
    wakeAt('2022-05-11T00:00:01+08:00')
    await app.sees('184/365')
    return gain
  })
  await app.tap('立即签到 X2')
  await app.tap('我知道了，明天继续签到')
  await app.sees('184/365')
  await app.sees('0/10')
  await app.tap('立即签到 X2')
  await app.sees('+ 2')
})

it.each([
  ['04-24T23:59', false],
  ['04-25T00:01', true],
])('on %s tells of a day that can bring more: %s', async (time, isTold) => {
  during(time)
  signFissionGivesMore(servers)
  const app = await openApp(main, { as: 'patient' })
  await app.tap('立即签到 X2')
  await app.tap('我知道了，明天继续签到')
  if (isTold) await app.sees('已将您每日签到上限提高到20次')
  else await eventually(() => expect(app.text()).toContain('2/10'))
  expect(servers.sentTo(endpoints.xty)).toHaveLength(isTold ? 2 : 1)
})

it('offers the prize to who has signed in more than often enough, and gives it once', async () => {
  during('05-10T10:00')
  signFissionIsNearlyDone(servers)
  const app = await openApp(main, { as: 'patient' })
  await app.tap('立即签到 X2')
  await app.sees('恭喜您！已签满')
  await app.tap('我知道了')
  servers.faults.next(endpoints.getPrize, { answerLost: true })
  await app.tap('领取奖品')
  await app.tap('稍后查看')
  await app.sees('奖品已领取')
  expect(servers.sentTo(endpoints.getPrize)).toHaveLength(1)
  expect(piecesOf(servers.world.users.sample('patient')).filter(({ coupon }) => coupon.price === 180)).toHaveLength(1)
})

it('lets a friend help once a day, and leads the owner of a card to their own sign-ins', async () => {
  during('05-10T10:00')
  const { id } = servers.world.users.sample('patient')
  const app = await openApp(pageUrl(help, { id: String(id) as never }), { as: 'newUser' })
  await app.tap('帮好友签到')
  await app.sees('+ 3')
  await app.tap('关闭')
  await app.sees('185/365')
  await app.tap('帮好友签到')
  expect(app.toasts).toContain('今日已经签到')
  expect(servers.sentTo(endpoints.setSpeed)).toHaveLength(1)
  wakeAt('2022-05-11T07:00:00+08:00')
  await eventually(() => expect(servers.sentTo(endpoints.speed)).toHaveLength(2))
  await app.tap('帮好友签到')
  await app.sees('+ 3')

  const own = await openApp(pageUrl(help, { id: String(id) as never }), { as: 'patient' })
  await eventually(() => expect(own.screen()).toContain('sign-fission-main'))
})
