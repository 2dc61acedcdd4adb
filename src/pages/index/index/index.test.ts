/*
 * Uses the home tab as a person would: over the login to the entry of a reading, through failing
 * servers and a lost network, into the next day and out again by the logout. The tests read the
 * card with `latest()` and count requests with `servers.sentTo`. They emit the app's events
 * themselves where another screen would do so. The samples belong to 5 March 2024, so a clock set
 * to the 6th turns their readings into yesterday's.
 */
import { expect, it, vi } from 'vitest'
import { sampleAccounts, sampleCode } from '../../../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../../../testing/app'
import { wakeAt } from '../../../../testing/wakeAt'
import { glucoseEndpoints } from '@/api/glucose'
import { homeEndpoints } from '@/api/home'
import { events } from '@/common/events'
import { loginOut } from '@/common/loginUtil'
import { postNew } from '@/common/request'
import { goBack, openPage, relaunch, switchTab, tabMarks } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const home = '/pages/index/index/index'
const entryPage = 'pages/glucose/service-glucose-add/service-glucose-add'
const readingsPage = 'pages/glucose/glucose-detail/glucose-detail'
/**
 * Gives undefined while no reading is on the screen; `toMatch` then fails and `eventually` tries
 * again.
 */
const latest = () => document.querySelector('[data-latest-reading]')?.textContent

/** What the entry page does when a reading is saved. */
async function saveReading(sugar: string) {
  // The server must have the reading before the event goes out, because the home tab answers the
  // event by asking for the latest one.
  await postNew(glucoseEndpoints.InputSugarData, {
    sugar,
    sugarTime: '2024-03-05 09:59:00',
    sugarTimeRange: '早餐后',
    remark: '',
    influenceFactor: '',
    sugarImg: '',
  })
  events.emit('GLUCOSE_ADD_SUCCESS', {})
}

it('leads a guest over the login to the entry of a reading, and shows the new reading', async () => {
  const app = await openApp(home)
  await app.sees('登录开启品质生活')
  expect(app.text()).toContain('本次 未测量')
  await app.tap('录入血糖')
  await app.type('请输入手机号', sampleAccounts.patient.login)
  await app.tap('获取验证码')
  await app.type('请输入验证码', sampleCode)
  await app.tap('我已经阅读并同意')
  await app.tap('登录')
  // 录入血糖 is tapped only once: after the login the app goes on to the entry page by itself.
  await eventually(() => expect(app.screen()).toBe(entryPage))

  await saveReading('12.3')
  await eventually(() => expect(latest()).toBe('12.3'))
})

it('asks a counselor who logs in on the way for no reading', async () => {
  const app = await openApp(home)
  await app.tap('录入血糖')
  await eventually(() => expect(app.screen()).toContain('login'))
  // The account changes while the login screen is open, so the tap was a guest's but the return is
  // a counselor's.
  servers.signIn('counselor')
  events.emit('LoginSuccess', {})
  await goBack()
  await new Promise((resolve) => setTimeout(resolve, 350)) // a guarded button waits this long after a login
  // Routes of open screens have no leading slash, hence `slice(1)`. The empty list shows that the
  // server was not even asked whether readings may be entered.
  expect([app.screen(), servers.sentTo(glucoseEndpoints.getInputSugarDataState)]).toEqual([home.slice(1), []])
})

it('invites nobody to log in who left a login before its last step', async () => {
  const app = await openApp(home)
  await app.sees('登录开启品质生活')
  await openPage('/pages/my/setting/about-us/about-us')
  // No `LoginSuccess` is emitted here: the home tab has to notice the account when it is shown
  // again.
  servers.signIn('patientWithoutPhone')
  await goBack()
  await eventually(() => expect(app.text()).not.toContain('登录开启品质生活'))
})

it('opens nothing over the screen to which an impatient user has gone', async () => {
  const app = await openApp(home, { as: 'patient' })
  // The delay keeps the answer back until the user has switched to the other tab.
  servers.faults.next(glucoseEndpoints.getInputSugarDataState, { delayMs: 50 })
  await app.tap('录入血糖')
  await switchTab('/pages/my/my/my')
  await eventually(() =>
    expect(servers.requests.find(({ path }) => path === glucoseEndpoints.getInputSugarDataState.path)?.status).toBe(
      200,
    ),
  )
  // The server has answered by now, but the app may not have acted on it yet. Without this pause
  // the check could pass before a wrong screen had time to open.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(app.screen()).toBe('pages/my/my/my')
})

it('keeps a reading that cannot be brought up to date, and says how old it is', async () => {
  const app = await openApp(home, { as: 'patient' })
  await eventually(() => expect(latest()).toMatch(/^\d+\.\d$/))
  const yesterday = latest()

  // Months count from 0, so this is 6 March, 8:00.
  vi.setSystemTime(new Date(2024, 2, 6, 8, 0))
  servers.faults.next(homeEndpoints.GetPatientMainGlusoce, { status: 500 })
  // The home tab is built anew while its request fails, so the reading has to come from what was
  // kept, not from the old screen.
  await relaunch(home)
  await app.sees('以下为 昨天 10:00 的数据')
  expect(latest()).toBe(yesterday)

  servers.faults.next(homeEndpoints.GetPatientMainGlusoce, { status: 500 })
  events.emit('refreshIndexPage', {})
  await app.sees('加载失败')
  // The queued failure is used up, so this request succeeds and the line about the age goes away.
  await app.tap('重试')
  await eventually(() => expect(app.text()).not.toContain('的数据'))
})

it('brings everything up to date for who comes back on another day', async () => {
  const app = await openApp(home, { as: 'patient' })
  await eventually(() => expect(latest()).toMatch(/^\d+\.\d$/))
  // Lets the requests of the start come to an end; one that arrived after the count would be taken
  // for a reload.
  await pause(300)
  const { length } = servers.sentTo(homeEndpoints.GetMainAreaMessage)
  wakeAt('2024-03-06T08:00:00')
  await eventually(() => expect(servers.sentTo(homeEndpoints.GetMainAreaMessage)).toHaveLength(length + 1))
  await eventually(() => expect(app.text()).not.toContain('的数据'))
  // The same day an hour later: the count must stay at `length + 1`. The short pause gives an
  // unwanted request time to show up.
  wakeAt('2024-03-06T09:00:00')
  await pause(50)
  expect(servers.sentTo(homeEndpoints.GetMainAreaMessage)).toHaveLength(length + 1)
})

it('does not call a patient unmeasured whose readings cannot be loaded', async () => {
  servers.faults.next(homeEndpoints.GetPatientMainGlusoce, { status: 500 })
  const app = await openApp(home, { as: 'patient' })
  await app.sees('加载失败')
  expect(app.text()).not.toContain('未测量')
  await app.tap('重试')
  await eventually(() => expect(latest()).toMatch(/^\d+\.\d$/))
})

it('takes an empty list of readings for none: at first 未测量, later the reading that is shown, with its age', async () => {
  const nothing = { body: JSON.stringify({ code: 200, data: [] }) }
  servers.faults.next(homeEndpoints.GetPatientMainGlusoce, nothing)
  const app = await openApp(home, { as: 'patient' })
  await app.sees('本次 未测量')
  // Nothing is queued for this load, so it brings the sample reading. The next empty list then
  // meets a reading that is already shown, and must neither remove it nor count as a failure.
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await eventually(() => expect(latest()).toMatch(/^\d+\.\d$/))
  const reading = latest()
  servers.faults.next(homeEndpoints.GetPatientMainGlusoce, nothing)
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await app.sees('以下为 今天 10:00 的数据')
  expect(latest()).toBe(reading)
  expect(app.text()).not.toContain('加载失败')
})

it.each([
  ['patient', homeEndpoints.GetPatientMainGlusoce],
  ['patient', homeEndpoints.GetPatientThisWeekSugarPlan],
  ['counselor', homeEndpoints.Docmainpage],
] as const)('loads by itself for a %s what has failed when the network is back: %s', async (as, endpoint) => {
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  servers.faults.next(endpoint, { status: 500 })
  const app = await openApp(home, { as })
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await app.sees('加载失败')
  // The event alone does not change `navigator.onLine`. The true value has to be back before it is
  // sent, or a listener that reads it would still find the phone offline.
  network.mockRestore()
  dispatchEvent(new Event('online'))
  await eventually(() => expect(app.text()).not.toMatch(/加载失败|网络连接不稳定/))
})

it('shows nothing of a patient after the logout', async () => {
  const app = await openApp(home, { as: 'patient' })
  await eventually(() => expect(latest()).toMatch(/\d/))
  // Set by hand, so that the logout has a badge to remove.
  tabMarks.badges[2] = '3'
  loginOut()
  await app.sees('登录开启品质生活')
  await eventually(() => expect(latest()).toBe('未测量'))
  // The pattern finds any decimal number, so the limits of the target, such as 3.9, must be gone
  // as well as the reading.
  expect([app.text().match(/\d+\.\d+/g), tabMarks.badges]).toEqual([null, {}])
})

it.each([
  ['patient', readingsPage],
  ['newUser', home.slice(1)],
] as const)('after a login that has ended leaves %s on %s', async (account, screen) => {
  const app = await openApp(home, { as: 'patient' })
  await openPage(`/${readingsPage}`)
  await openPage('/pages/my/setting/about-us/about-us')
  loginOut()
  await openPage('/pages/login/login/login')
  await app.type('请输入手机号', sampleAccounts[account].login)
  await app.tap('获取验证码')
  await app.type('请输入验证码', sampleCode)
  await app.tap('我已经阅读并同意')
  await app.tap('登录')
  await eventually(() => expect(app.screen()).not.toContain('login'))
  // The same patient finds the earlier screens still open, and one step back from the topmost
  // leads to the readings. For another account they are gone and the home tab is left.
  if (account === 'patient') await goBack()
  expect(app.screen()).toBe(screen)
})

it('asks again whether readings may be entered, and says why when they may not', async () => {
  const app = await openApp(home, { as: 'patient' })
  servers.faults.next(glucoseEndpoints.getInputSugarDataState, { status: 500 })
  await app.tap('录入血糖')
  await app.sees('暂时无法确认您能否录入血糖')
  await app.tap('重试')
  await eventually(() => expect(app.screen()).toBe(entryPage))
  await app.tap('确定') // closes the entry page's own notice

  await goBack()
  // `false` is a valid answer, unlike the failure above: it brings an explanation without a retry,
  // and the user stays on the home tab.
  servers.faults.next(glucoseEndpoints.getInputSugarDataState, { body: '{"code":200,"data":false}' })
  await app.tap('录入血糖')
  await app.sees('您的血糖由已绑定的血糖仪自动记录，暂不能手动录入')
  await app.tap('取消')
  expect(app.screen()).toBe(home.slice(1))
})

it('asks who may not enter readings by hand to bind a meter', async () => {
  const app = await openApp(home, { as: 'newUser' })
  await app.tap('录入血糖')
  await eventually(() => expect(app.screen()).toBe('pages/my/setting/bind-device/bind-device'))
})
