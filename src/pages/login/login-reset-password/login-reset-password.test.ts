/*
 * Drives the password reset screen by its inputs and buttons and checks what reaches the test
 * servers. One test goes from a mismatch through a wrong code to a reset; the other loses the
 * answer to a reset that did take effect.
 */
import { expect, it } from 'vitest'
import { md5 } from '../../../../server/core/md5'
import { sampleAccounts, sampleCode } from '../../../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../../../testing/app'
import { loginEndpoints } from '@/api/login'

const { login: phone } = sampleAccounts.patient
const { CheckResetPwdSmsCode, UserResetPwd } = loginEndpoints

it('sets a new password once the code has proved the phone', async () => {
  const app = await openApp('/pages/login/login-reset-password/login-reset-password')
  await eventually(() => expect(document.activeElement).toHaveProperty('placeholder', '请输入手机号'))
  await app.type('请输入手机号', phone)
  await app.tap('获取验证码')
  await app.sees('60秒')
  await app.type('请输入验证码', '000000')
  await app.type('请输入新密码', 'sugar2027')
  await app.type('请输入再次输入新密码', 'sugar2028')
  await app.tap('重置密码')
  await app.sees('两次输入的新密码不一样')
  // 'sugar2027' against 'sugar2028' is caught on the phone, so the wrong code typed above has not
  // been sent yet.
  expect(servers.sentTo(CheckResetPwdSmsCode)).toEqual([])

  await app.type('请输入再次输入新密码', 'sugar2027')
  await app.tap('重置密码')
  await app.sees('验证码错误')
  // The code is checked by a request of its own, and the new password must not go out until that
  // has succeeded.
  expect(servers.sentTo(UserResetPwd)).toEqual([])

  await app.type('请输入验证码', sampleCode)
  await app.tap('重置密码')
  await app.sees('重置成功,请您重新登录')
  await eventually(() => expect(app.screen()).not.toContain('reset'))
  expect(servers.sentTo(UserResetPwd)).toEqual([{ phone, code: sampleCode, pwd: md5('sugar2027') }])
  expect(servers.world.users.sample('patient').passwordDigest).toBe(md5('sugar2027'))
})

it('says to try the new password when nobody knows whether it was set', async () => {
  const app = await openApp('/pages/login/login-password/login-password')
  await app.tap('忘记密码')
  await app.type('请输入手机号', phone)
  await app.tap('获取验证码')
  await app.sees('60秒')
  await app.type('请输入验证码', sampleCode)
  await app.type('请输入新密码', 'sugar2027')
  await app.type('请输入再次输入新密码', 'sugar2027')
  // The server carries the request out and only its answer goes missing, which is why the digest
  // below has changed although the app could not know.
  servers.faults.next(UserResetPwd, { answerLost: true })
  await app.tap('重置密码')
  await app.sees('请先用新密码登录试试')
  await app.tap('去登录')
  await eventually(() => expect(app.screen()).toBe('pages/login/login-password/login-password'))
  expect(servers.world.users.sample('patient').passwordDigest).toBe(md5('sugar2027'))
})
