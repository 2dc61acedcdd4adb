/*
 * Logs in by password through the app's own screens, starting from an action that needs a login.
 * The tests check where the user ends up, which events were heard and which callback of the action
 * ran. `logIn` brings them to the first complete attempt, and each goes on from its outcome:
 * success, a missing phone number or a wrong password.
 */
import { expect, it, vi } from 'vitest'
import { sampleAccounts, sampleCode, samplePassword } from '../../../../server/world/sampleAccounts'
import { md5 } from '../../../../server/core/md5'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { accountEndpoints } from '@/api/account'
import { loginEndpoints } from '@/api/login'
import { checkLogin } from '@/common/loginUtil'
import { getPhone, isLogin } from '@/common/storage'

const callerRoute = 'pages/my/setting/about-us/about-us'
/**
 * Tests compare the whole list, so an extra, repeated or misplaced event fails them too.
 */
const heard = hear('PasswordLoginSuccess', 'LoginSuccess', 'LoginCancel', 'refreshIndexPage', 'refreshMyPage')

/** Taps what needs a login, then logs in with an account name and a password. */
async function logIn(user: string, password = samplePassword) {
  const app = await openApp(`/${callerRoute}`)
  const caller = { success: vi.fn(), fail: vi.fn() }
  checkLogin(caller)
  await app.tap('账号密码登录')
  await app.sees('忘记密码')
  await app.tap('登录')
  await app.tap('我已经阅读并同意')
  await app.type('请输入账号或手机号', user)
  await app.tap('登录')
  await app.type('请输入密码', password)
  // The first tap lacked the consent and the second the password. Each may show only its own
  // toast, and neither may reach the server.
  expect([app.toasts, servers.sentTo(loginEndpoints.Login)]).toEqual([['请您阅读并同意隐私条款', '请输入密码'], []])
  await app.tap('登录')
  return { app, caller }
}

/**
 * A login that binds a phone on the way has to end in this same list, with `LoginSuccess` in it
 * twice.
 */
const success = ['PasswordLoginSuccess', 'refreshIndexPage', 'refreshMyPage', 'LoginSuccess', 'LoginSuccess']

it('logs in and closes both login screens; the action that asked goes on', async () => {
  // Spies without a replacement still write to the console. Their lists of calls are taken before
  // the login and fill up during it.
  const lines = (['log', 'debug', 'info', 'warn', 'error'] as const).map(
    (method) => vi.spyOn(console, method).mock.calls,
  )
  const { app, caller } = await logIn('138 0000 0002')
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
  expect([app.screen(), heard, caller.fail.mock.calls.length]).toEqual([callerRoute, success, 0])
  // The lists are nested by method, call and argument, so flattening two levels leaves the single
  // arguments.
  const log = lines.flat(2).map(String).join('\n')
  expect([samplePassword, md5(samplePassword)].filter((secret) => log.includes(secret))).toEqual([])
})

it('lets an account without a phone in once one is bound', async () => {
  const { app, caller } = await logIn(`${sampleAccounts.patientWithoutPhone.login} `)
  await app.type('请输入手机号', '13912345678')
  await app.tap('获取验证码')
  await app.type('请输入验证码', sampleCode)
  // The password has been accepted by now, but nothing may be announced before the phone is bound.
  expect(heard).toEqual([])
  await app.tap('绑定')
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
  expect([app.screen(), heard, getPhone()]).toEqual([callerRoute, success, '13912345678'])
})

it('is no login while no phone is bound', async () => {
  const { app, caller } = await logIn(sampleAccounts.patientWithoutPhone.login)
  await app.sees('填写您的手机号')
  await app.tap('返回')
  // The login is already stored at this point, though no event has told of it.
  expect([app.screen(), isLogin()]).toEqual(['pages/login/login-password/login-password', true])
  // One step back leaves the password screen and the next the login screen beneath it. Only then
  // does the waiting action fail.
  await app.tap('返回')
  await app.tap('返回')
  await eventually(() => expect(caller.fail).toHaveBeenCalledOnce())
  expect([heard, servers.sentTo(accountEndpoints.UserBindMobile)]).toEqual([['LoginCancel'], []])
})

it('keeps what was typed after a wrong password, and takes none after several', async () => {
  const { app } = await logIn(sampleAccounts.patient.login, 'wrong')
  await app.sees('账号或密码错误')
  await app.type('请输入密码', samplePassword)
  servers.faults.next(loginEndpoints.Login, { offline: true })
  await app.tap('登录')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await app.type('请输入密码', 'wrong')
  // With the one in `logIn` these make five wrong passwords, after which even the right one is
  // refused.
  for (let tries = 0; tries < 4; tries++) {
    await app.tap('登录')
    // A wrong password is answered with status 200 too, so this waits for an answer and not for a
    // success.
    await eventually(() => expect(servers.requests.at(-1)?.status).toBe(200))
  }
  await app.type('请输入密码', samplePassword)
  await app.tap('登录')
  await app.sees('密码错误次数过多，请10分钟后再试')
  expect([isLogin(), heard]).toEqual([false, []])
})

it('lets somebody else log in where the first one has bound no phone', async () => {
  const { app, caller } = await logIn(sampleAccounts.patientWithoutPhone.login)
  await app.sees('填写您的手机号')
  await app.tap('返回')
  // The password typed before is still in its field and fits both sample accounts, so only the
  // name is replaced.
  await app.type('请输入账号或手机号', sampleAccounts.patient.login)
  await app.tap('登录')
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
  expect([app.screen(), heard, getPhone()]).toEqual([callerRoute, success, sampleAccounts.patient.login])
})
