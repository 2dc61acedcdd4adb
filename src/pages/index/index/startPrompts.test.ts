/*
 * Opens the app on the home tab against simulated servers and checks which dialogs that tab shows
 * by itself, in what order and how often. Each test signs in as a sample user and changes server
 * data or sets faults, before or after the start, then looks at the screen, the number of open
 * dialogs and the requests sent. Prompts begin 1,500 ms after the cards have finished loading, so
 * several tests pause longer than that before they conclude that nothing was asked.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { startNewsOf } from '../../../../server/home/data'
import { dailyAdvert, dailyNotice, orderOnItsWay, saleOnHomeTab } from '../../../../server/home/scenarios'
import { eventually, openApp, servers } from '../../../../testing/app'
import { chatEndpoints } from '@/api/chat'
import { homeEndpoints } from '@/api/home'
import { limitPromotionEndpoints } from '@/api/limitPromotion'
import { loginEndpoints } from '@/api/login'
import { patientInfo } from '@/api/patientInfo'
import { shopMain } from '@/api/shopHome'
import { userInfo } from '@/api/userInfo'
import { appEndpoints } from '@/common/appEndpoints'
import { envConfig } from '@/common/envConfig'
import { events } from '@/common/events'
import { loginOut } from '@/common/loginUtil'
import { startupEndpoints } from '@/common/startupEndpoints'
import { goBack, switchTab, tabMarks } from '@/platform/navigation'

const home = '/pages/index/index/index'
/**
 * Counts the open dialogs of the whole document, whichever prompt they belong to, so 1 also proves
 * that no second one lies behind the first.
 */
const dialogs = () => document.querySelectorAll('dialog[open]').length
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** A test's browser loads no picture by itself. */
const loadPicture = () =>
  eventually(() => {
    const picture = document.querySelector('.advert-awaited')
    // The error makes `eventually` try again until the popup has put its picture into the
    // document.
    if (!picture) throw new Error('no picture is awaited')
    picture.dispatchEvent(new Event('load'))
  })

it('asks one thing after the other, and nothing while the user is elsewhere', async () => {
  const app = await openApp(home, { as: 'newUser', withGifts: true })
  // The advert is looked up only when its turn comes, so it can still be set up after the app has
  // opened.
  dailyAdvert(servers)
  await switchTab('/pages/my/my/my')
  // This outlasts the 1,500 ms of reading time, so the prompts are due by now and are held back
  // only because another tab is on top.
  await pause(2_500)
  expect([app.screen(), dialogs()]).toEqual(['pages/my/my/my', 0])

  await switchTab(home)
  await app.sees('选择您的专属咨询师，为您的健康保驾护航')
  expect(dialogs()).toBe(1)
  await app.tap('去选择')
  expect(app.screen()).toContain('patient-select-consultant')
  // The counselor prompt has ended by opening the screen, so the advert is next in line. The pause
  // gives it time to appear wrongly over that screen.
  await pause(300)
  expect(dialogs()).toBe(0)

  await goBack()
  await loadPicture()
  await eventually(() => expect(document.querySelector('.advert-picture')).toBeTruthy())
  expect(dialogs()).toBe(1)
  await app.tap('关闭')
  // Gifts come after the three questions of `runPrompts`, so the new user's pack may show only
  // once the advert is closed.
  await app.sees('新人价')
  expect(dialogs()).toBe(1)
})

it('says nothing of failures for which nobody has asked', async () => {
  const unasked = [
    appEndpoints.RefreshToken,
    startupEndpoints.GetSplashAdvertise,
    loginEndpoints.setapp,
    patientInfo.patientChatAssistant,
    chatEndpoints.GetPatientChatContactList,
    chatEndpoints.getBindConsultantInfo,
    homeEndpoints.IsCountHospitalNotOpenAd,
    homeEndpoints.InfoNew,
    homeEndpoints.GetDialog,
    shopMain.GetCouponsRemind,
    userInfo.memberInfo,
    limitPromotionEndpoints.GetLimitPro,
  ]
  for (const endpoint of unasked) servers.faults.next(endpoint, { offline: true, times: Infinity })
  const app = await openApp(home, { as: 'patient' })
  // An empty list of toasts proves something only after each of these requests has really been
  // sent.
  await eventually(() => expect(unasked.filter((endpoint) => !servers.sentTo(endpoint).length)).toEqual([]))
  await pause(100)
  expect(app.toasts).toEqual([])
})

// Neither form passes `Number(counselor?.id) > 0`: null leads to NaN, and '0' to 0.
it.each([null, { id: '0', bbsId: '0' }])('offers a counselor where the server says %j for none', async (data) => {
  servers.newApi.onGet(chatEndpoints.getBindConsultantInfo, () => data as never)
  const app = await openApp(home, { as: 'newUser' })
  await app.sees('选择您的专属咨询师，为您的健康保驾护航')
})

it("waits for an iPhone's user to agree before it asks anything else", async () => {
  const iPhone = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')
  // Restores the user agent even if an expectation fails, so that later tests do not run as an
  // iPhone.
  onTestFinished(() => iPhone.mockRestore())
  startNewsOf(servers.world).agreement = {
    id: 7,
    content: `${envConfig.staticFilesUrl}/app/certificate/quorvel_certificate.html`,
  }
  // The delay is longer than the reading time, so with quickly loaded cards the counselor prompt
  // is due first and would win if `runPrompts` did not await `agreed`.
  servers.faults.next(homeEndpoints.privacyAgreement, { delayMs: 2_500 })
  const app = await openApp(home, { as: 'newUser' })
  await app.sees('欢迎使用沃岚糖小帆')
  expect(dialogs()).toBe(1)
  await app.tap('同意')
  await app.sees('选择您的专属咨询师，为您的健康保驾护航')
  expect(servers.sentTo(homeEndpoints.setprivacyAgreement)).toHaveLength(1)
})

it('does not ask for what the user has settled elsewhere meanwhile', async () => {
  await openApp(home, { as: 'newUser' })
  await switchTab('/pages/my/my/my')
  await pause(2_500)
  // Set while the prompts wait for the home tab. `counselorPrompt` asks the server only when its
  // turn comes, so it finds this counselor.
  servers.world.users.sample('newUser').counselorId = servers.world.users.sample('counselor').id
  await switchTab(home)
  await pause(500)
  expect(dialogs()).toBe(0)
})

it('does not ask twice when the home tab loads again meanwhile', async () => {
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // The reload below needs both conditions: when the network returns, `useHomeTab` loads again
  // only if a card has failed.
  servers.faults.next(homeEndpoints.GetHotArticles, { status: 500 })
  const app = await openApp(home, { as: 'newUser' })
  await app.sees('选择您的专属咨询师，为您的健康保驾护航')
  network.mockRestore()
  dispatchEvent(new Event('online'))
  await eventually(() => expect(servers.sentTo(homeEndpoints.GetHotArticles)).toHaveLength(2))
  await pause(200)
  await app.tap('取消')
  // The reload ended a second cycle, whose prompts start 1,500 ms later. `isCounselorSettled`, set
  // before the first dialog opened, has to keep them from asking again.
  await pause(2_000)
  expect(dialogs()).toBe(0)
})

it('asks nothing of the next user that was meant for the one before', async () => {
  const app = await openApp(home, { as: 'newUser' })
  await switchTab('/pages/my/my/my')
  await pause(2_500)
  // Keeps the cards loading for another second after the logout, so the cycle number is still the
  // old one when the tab returns. Only the comparison of accounts in `isLatest` can then stop the
  // earlier run.
  servers.faults.next(homeEndpoints.GetHotArticles, { delayMs: 1_000 })
  loginOut()
  await switchTab(home)
  await app.sees('登录开启品质生活')
  await pause(300)
  expect(dialogs()).toBe(0)
})

it('shows an advert once a day, and follows it where the server says', async () => {
  const app = await openApp(home, { as: 'patient' })
  dailyNotice(servers)
  await app.sees('血糖仪升级通知')
  await app.tap('去看看')
  await eventually(() => expect(app.screen()).toContain('common-sign'))
  await pause(600)
  await goBack()
  expect(dialogs()).toBe(0)

  const asked = () => servers.sentTo(homeEndpoints.GetDialog).length
  expect(asked()).toBe(1)
  events.emit('refreshIndexPage', {})
  // A second request shows that the new cycle did look for an advert, so the missing dialog is due
  // to the remembered one and not to prompts that never ran.
  await eventually(() => expect(asked()).toBe(2))
  await pause(200)
  expect(dialogs()).toBe(0)
})

it('leads a counselor whose application was refused to the reason, in every cycle', async () => {
  const app = await openApp(home, { as: 'refusedCounselor' })
  // Nothing remembers this prompt, unlike the advert, so each refresh leads to the refusal again.
  for (let cycle = 0; cycle < 2; cycle++) {
    await eventually(() => expect(app.screen()).toContain('counselor-free-refused-popup'))
    await goBack()
    events.emit('refreshIndexPage', {})
  }
})

it('offers the flash sale again after the next pull-down', async () => {
  const app = await openApp(home, { as: 'patient' })
  saleOnHomeTab(servers)
  for (let cycle = 0; cycle < 2; cycle++) {
    await app.sees('立即抢购')
    await app.tap('关闭')
    expect(dialogs()).toBe(0)
    events.emit('refreshIndexPage', {})
  }
})

it('says where the latest order is and leads to it, and how many chats are unread', async () => {
  orderOnItsWay(servers)
  const app = await openApp(home, { as: 'patient' })
  await app.tap('您的订单已到达广州天河营业点，快递员正在为您派送')
  expect(app.screen()).toBe('pages/shop/shipping/shipping')
  // The badge is renewed as soon as the cards have loaded, without the reading time. The wait
  // covers its own request.
  await eventually(() => expect(Number(tabMarks.badges[2])).toBeGreaterThan(0))
})
