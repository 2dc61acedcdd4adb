/*
 * Plays the login screen through as a user meets it, against test servers and simulated native
 * plugins. A test typically opens it with `askForLogin`, types with `fillIn`, and queues a server
 * fault just before the tap that is to meet it. The outcome is read from the requests sent, the
 * events heard, the toasts, the plugin calls and the screen the user ends on.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Fault } from '../../../../server/core/faults'
import { smsCodesOf } from '../../../../server/login/smsCodes'
import { sampleAccounts, sampleCode } from '../../../../server/world/sampleAccounts'
import { provideSimulators, simulators } from '../../../../simulators'
import { calls } from '../../../../simulators/simulator'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { loginEndpoints } from '@/api/login'
import { appEndpoints } from '@/common/appEndpoints'
import { events } from '@/common/events'
import { checkLogin } from '@/common/loginUtil'
import { getPhone, getRole, getToken, isLogin } from '@/common/storage'
import { refreshToken } from '@/common/token'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { goBack, openPage } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { appVersions } from '@/platform/runtime'

// With `spy` the real functions still run while their calls are recorded, so tracking can be read
// back and the version replaced in a single test.
vi.mock('@/nativeplugins/dataEventPlugin', { spy: true })
vi.mock('@/platform/runtime', { spy: true })

const { login: phone } = sampleAccounts.patient
const callerRoute = 'pages/my/setting/about-us/about-us'
const { SendLoginCode, SmsLogin } = loginEndpoints

const heard = hear('LoginSuccess', 'LoginCancel', 'refreshIndexPage', 'refreshMyPage')

// One-key login is off by default, because the login screen would otherwise log in by itself
// before a test could type. Vitest runs the returned function after the test, which removes the
// simulators.
beforeEach(() => {
  vi.mocked(trigger).mockClear()
  const remove = provideSimulators()
  simulators.oneKeyLogin.next.available = 'no'
  return remove
})
afterEach(() => void vi.mocked(appVersions).mockReset())

/** Opens the login screen as a guarded button on another screen does. */
async function askForLogin() {
  const app = await openApp(`/${callerRoute}`)
  const caller = { success: vi.fn(), fail: vi.fn() }
  // Not awaited, since its outcome arrives through the two callbacks. Waiting for the button text
  // makes sure that the login screen is up before a test goes on.
  checkLogin(caller)
  await app.sees('获取验证码')
  return { app, caller }
}

/**
 * Puts a valid code on the server without the screen asking for it, so no countdown starts and no
 * SendLoginCode request is recorded. `fillIn` only types, so a test that is to log in needs a code
 * sent first.
 */
const sendCode = () => smsCodesOf(servers.world).send('login', phone)

async function fillIn(app: Awaited<ReturnType<typeof openApp>>, code: string = sampleCode) {
  await app.type('请输入手机号', phone)
  await app.type('请输入验证码', code)
  await app.tap('我已经阅读并同意')
}

/**
 * An undefined method stands for the screen being opened, a named one for the login that followed.
 */
const loginMethods = () =>
  vi.mocked(trigger).mock.calls.map(([event, parameters]) => [event.id, parameters?.loginMethod])
/**
 * Keeps the order of the calls, which tests rely on: the tags come first, the alias second.
 */
const pushCalls = () =>
  calls
    .filter(({ plugin }) => plugin === 'Orvo-YouMengPush')
    .map(({ method, argumentRecord }) => [method, argumentRecord])

it('logs in with a code, and the action that asked for it goes on', async () => {
  // Spied on before the app opens, so that nothing logged on the way is missed. These arrays keep
  // filling and are read at the end.
  const consoleCalls = (['log', 'debug', 'info', 'warn', 'error'] as const).map(
    (method) => vi.spyOn(console, method).mock.calls,
  )
  const { app, caller } = await askForLogin()
  await app.type('请输入手机号', phone)
  await app.tap('获取验证码')
  await app.sees('60秒')
  await app.type('请输入验证码', sampleCode)
  await app.tap('我已经阅读并同意')
  await app.tap('登录')
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())

  expect([app.screen(), getPhone(), app.toasts]).toEqual([callerRoute, phone, ['发送成功']])
  expect(heard).toEqual(['LoginSuccess', 'refreshIndexPage', 'refreshMyPage', 'LoginSuccess'])
  expect(loginMethods()).toEqual([
    ['event_login_open', undefined],
    ['event_login_open', 'smsCode'],
  ])
  const { id } = servers.world.users.sample('patient')
  expect(pushCalls()).toEqual([
    ['addTags', { tags: ['患者'] }],
    ['addAlias', { bbsUserId: String(id) }],
  ])
  expect(caller.fail).not.toHaveBeenCalled()

  // Two levels are flattened, methods and then calls, which leaves the single arguments. Neither
  // the code nor the token may be among them.
  const lines = consoleCalls.flat(2).map(String).join('\n')
  expect([lines.includes(sampleCode), lines.includes(getToken())]).toEqual([false, false])
})

it('logs in by the Enter key, too', async () => {
  const { app } = await askForLogin()
  sendCode()
  await fillIn(app)
  // The login button is never tapped here, so the login below can only come from this key.
  const enter = new KeyboardEvent('keypress', { key: 'Enter', keyCode: 13, bubbles: true, cancelable: true })
  document.querySelector('[placeholder=请输入验证码]')?.dispatchEvent(enter)
  await eventually(() => expect(getPhone()).toBe(phone))
})

it.each([
  ['no longer knows the user', () => vi.spyOn(servers.world.users, 'get').mockReturnValue(undefined)],
  ['no longer takes their token', () => servers.faults.next(appEndpoints.RefreshToken, { code: 4004, times: 4 })],
])('brings the user back to their entry after a server %s', async (_, endLogin) => {
  const app = await openApp('/pages/my/setting/feedback/feedback', { as: 'patient' })
  await app.type('请输入您的投诉或反馈', '试纸总是报错')
  endLogin()
  refreshToken()
  await app.sees('账号密码登录')
  expect(app.toasts.at(-1)).toBe('登录失效,请重新登录')
  // Only the first case has replaced `get`, hence the optional call. Left in place, it would hide
  // the user from the login that follows.
  vi.mocked(servers.world.users.get).mockRestore?.()

  sendCode()
  await fillIn(app)
  await app.tap('登录')
  await eventually(() => expect(app.screen()).toBe('pages/my/setting/feedback/feedback'))
  // The text is still there because the feedback screen stayed open beneath the login screen.
  expect(document.querySelector('textarea')?.value).toBe('试纸总是报错')
  await app.tap('提交')
  await eventually(() => expect(app.toasts).toContain('提交成功'))
})

it('reports a screen that is left without a login, and takes no login that comes later', async () => {
  const { app, caller } = await askForLogin()
  sendCode()
  await fillIn(app)
  servers.faults.next(SmsLogin, { delayMs: 100 })
  await app.tap('登录')
  await app.tap('返回')
  // The late answer has to arrive before its lack of effect can be shown, and the pause gives the
  // app time to act on it if it were going to.
  await eventually(() => expect(servers.requests.at(-1)?.status).toBe(200))
  await pause(50)

  expect([heard, caller.fail.mock.calls.length]).toEqual([['LoginCancel'], 1])
  expect([app.screen(), isLogin()]).toEqual([callerRoute, false])
})

it('closes with what the user has opened over it meanwhile', async () => {
  const { app } = await askForLogin()
  sendCode()
  await fillIn(app)
  // Long enough for the privacy terms to be opened before the answer comes. Both screens must then
  // close, not just the one on top.
  servers.faults.next(SmsLogin, { delayMs: 500 })
  await app.tap('登录')
  await app.tap('隐私条款')
  expect(app.screen()).toBe('pages/my/setting/user-agreement/user-agreement')
  await eventually(() => expect([app.screen(), isLogin()]).toEqual([callerRoute, true]))
})

it('says what is missing and sends nothing', async () => {
  const { app } = await askForLogin()
  await app.tap('获取验证码')
  await app.type('请输入手机号', '12345')
  await app.tap('获取验证码')
  expect(document.querySelector('.van-field__error-message')?.textContent).toBe('手机号格式不对')
  await app.tap('登录')
  await app.tap('微信登录')
  await app.tap('我已经阅读并同意')
  await app.type('请输入手机号', '')
  await app.tap('登录')
  await app.type('请输入手机号', phone)
  await app.tap('登录')
  expect(app.toasts).toEqual([
    '请输入手机号',
    '手机号格式不对',
    '请您阅读并同意隐私条款和用户协议',
    '请输入手机号',
    '请输入验证码',
  ])
  // Every message above came from the phone itself, before any request was made.
  expect(servers.requests).toEqual([])
})

it.each<[string, Fault, string]>([
  ['no network', { offline: true }, '网络连接不稳定，请检查您的网络设置'],
  ['a lost answer', { answerLost: true }, '网络连接不稳定，请检查您的网络设置'],
  ['a refusal', { code: 500, tips: '服务繁忙' }, '服务繁忙'],
])('keeps what was typed after %s, and a second try succeeds', async (_, fault, message) => {
  const { app } = await askForLogin()
  sendCode()
  await fillIn(app, '000000')
  servers.faults.next(SendLoginCode, fault)
  await app.tap('获取验证码')
  await app.sees(message)
  // The button still offers a code: a failed request must not start the countdown.
  expect(app.text()).toContain('获取验证码')

  servers.faults.next(SmsLogin, fault)
  await app.tap('登录')
  // The first attempt has to be on record before the second tap. That second request reaches the
  // server undisturbed and is refused for its wrong code, which proves that the form could be sent
  // again unchanged.
  await eventually(() => expect(servers.sentTo(SmsLogin)).toHaveLength(1))
  await app.tap('登录')
  await app.sees('验证码错误')
  expect(servers.sentTo(SmsLogin)).toMatchObject([
    { mobile: phone, code: '000000' },
    { mobile: phone, code: '000000' },
  ])

  await app.type('请输入验证码', sampleCode)
  await app.tap('登录')
  await eventually(() => expect([app.screen(), isLogin()]).toEqual([callerRoute, true]))
})

it('takes no answer without a token for a login', async () => {
  const { app } = await askForLogin()
  await fillIn(app)
  const before = getToken()
  // The code reports success but there is no token, so the app has to keep the one it held and
  // announce nothing.
  servers.faults.next(SmsLogin, { body: '{"code":200,"data":null}' })
  await app.tap('登录')
  await app.sees('登录失败，请重试')
  expect([getToken(), heard]).toEqual([before, []])
})

it('sends nothing twice, however often a button is tapped', async () => {
  const { app } = await askForLogin()
  await fillIn(app)
  await Promise.all([app.tap('获取验证码'), app.tap('获取验证码')])
  await app.sees('60秒')
  const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '登录')
  // Clicks every 5 ms while the request runs, while the screen closes and for 50 ms after that.
  // Holding on to the element lets the clicks go on once the screen is gone.
  const tapping = setInterval(() => button?.click(), 5)
  await eventually(() => expect(app.screen()).toBe(callerRoute))
  await pause(50)
  clearInterval(tapping)
  expect([servers.sentTo(SendLoginCode).length, servers.sentTo(SmsLogin).length]).toEqual([1, 1])
})

it('lets nobody ask for codes without a pause', async () => {
  const { app } = await askForLogin()
  // Leaving the screen takes its countdown away, so the second visit can tap again and is then
  // told that codes are asked for too often.
  for (const answer of ['60秒', '验证码发送过于频繁，请稍后再试']) {
    await app.type('请输入手机号', phone)
    await app.tap('获取验证码')
    await app.sees(answer)
    await app.tap('返回')
    await openPage('/pages/login/login/login')
  }
})

it('logs in with the number of the phone itself, without a tap', async () => {
  Object.assign(simulators.oneKeyLogin.next, { available: 'yes', login: 'counselor' })
  const app = await openApp(`/${callerRoute}`)
  // Opened directly, as `askForLogin` would wait for the text of a screen that closes by itself
  // here.
  await openPage('/pages/login/login/login')
  await eventually(() => expect([app.screen(), getRole()]).toEqual([callerRoute, '1']))
  expect(servers.sentTo(loginEndpoints.Uverify)).toEqual([{ token: sampleAccounts.counselor.login, os: 'android' }])
  expect(pushCalls()[0]).toEqual(['addTags', { tags: ['咨询师'] }])
  expect(loginMethods()).toContainEqual(['event_login_open', 'oneKeyLogin'])
})

it.each([
  ['3.5.4', false, 'setAlias'],
  ['3.5.5', false, 'addAlias'],
  ['3.5.6', false, 'addAlias'],
  ['3.5.6.1', true, 'addAlias'],
])('asks of shell %s only what it can do', async (appVersion, hasOneKeyLogin, aliasMethod) => {
  vi.mocked(appVersions).mockResolvedValue({ appid: 'app', appVersion, wgtVersion: '3.5.14.1' })
  // A cancelled one-key login leaves the screen open, so that every row can go on to log in with
  // WeChat.
  Object.assign(simulators.oneKeyLogin.next, { available: 'yes', login: 'cancelled' })
  const { app } = await askForLogin()
  expect(calls.some(({ method }) => method === 'oneKeyLogin')).toBe(hasOneKeyLogin)

  await app.tap('我已经阅读并同意')
  await app.tap('微信登录')
  await eventually(() => expect([app.screen(), getPhone()]).toEqual([callerRoute, phone]))
  expect(pushCalls()[1]?.[0]).toBe(aliasMethod)
  expect(loginMethods()).toContainEqual(['event_login_open', 'weixin'])
})

it('offers no WeChat login where WeChat is missing', async () => {
  simulators.weixin.next.installed = 'no'
  const { app } = await askForLogin()
  expect(app.text()).not.toContain('使用第三方账号登录')
})

it('counts a login on the password screen, however often that was opened', async () => {
  const { app, caller } = await askForLogin()
  for (let visit = 0; visit < 2; visit++) {
    await app.tap('账号密码登录')
    expect(app.screen()).toBe('pages/login/login-password/login-password')
    if (visit === 0) await goBack()
  }
  // Stands in for a real password login. If each visit left a listener behind, two visits would
  // report the login twice; it has to be heard and tracked once.
  events.emit('PasswordLoginSuccess', {})
  // Closes the password screen and the login screen beneath it, back to the caller.
  await goBack(2)
  expect(heard).toEqual(['LoginSuccess'])
  expect(loginMethods()).toEqual([
    ['event_login_open', undefined],
    ['event_login_open', 'password'],
  ])
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
})
