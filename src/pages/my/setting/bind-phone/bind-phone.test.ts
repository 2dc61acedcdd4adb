/*
 * Checks how a phone number is bound when an action or a request turns out to need one.
 * `askForPhone` brings the form to the point before the last tap, so that a case can place its
 * fault first. The cases then compare the stored state with what the caller and the events report,
 * which may differ when an answer is lost or a token is missing.
 */
import { expect, it, vi } from 'vitest'
import { sampleAccounts, sampleCode } from '../../../../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../../../../testing/app'
import { hear } from '../../../../../testing/heard'
import { accountEndpoints } from '@/api/account'
import { appEndpoints } from '@/common/appEndpoints'
import { checkBindPhone } from '@/common/loginUtil'
import { getNew } from '@/common/request'
import { isBindPhone } from '@/common/storage'

const callerRoute = 'pages/my/setting/about-us/about-us'
const heard = hear('BindPhoneSuccess', 'BindPhoneCancel')

async function askForPhone(phone: string) {
  const app = await openApp(`/${callerRoute}`, { as: 'patientWithoutPhone' })
  const caller = { success: vi.fn(), fail: vi.fn() }
  checkBindPhone(caller)
  await app.type('请输入手机号', phone)
  await app.tap('获取验证码')
  await app.type('请输入验证码', sampleCode)
  return { app, caller }
}

it('binds a phone once, whatever becomes of the first answer, and the action that asked goes on', async () => {
  const { app, caller } = await askForPhone('13912345678')
  // The server carries out the binding, but the app never gets the answer.
  servers.faults.next(accountEndpoints.UserBindMobile, { answerLost: true })
  await app.tap('绑定')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await app.tap('绑定')
  await eventually(() => expect(caller.success).toHaveBeenCalledOnce())
  expect([app.screen(), isBindPhone(), heard]).toEqual([callerRoute, true, ['BindPhoneSuccess']])
  // The second tap succeeds without a second request, since the app finds that the first one has
  // worked.
  expect(servers.sentTo(accountEndpoints.UserBindMobile)).toHaveLength(1)
})

it('finds out that a phone is bound after the user has given up', async () => {
  const { app, caller } = await askForPhone('13912345678')
  servers.faults.next(accountEndpoints.UserBindMobile, { answerLost: true })
  await app.tap('绑定')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  await app.tap('返回')
  // The stored state catches up after the user has left. The caller has been told of the failure
  // by then, and no success event may follow it.
  await eventually(() => expect(isBindPhone()).toBe(true))
  expect([caller.fail.mock.calls.length, heard]).toEqual([1, ['BindPhoneCancel']])
})

it('stays without a phone that is somebody else’s', async () => {
  // The login of the sample patient is a phone number already in use, so the server refuses it.
  const { app, caller } = await askForPhone(sampleAccounts.patient.login)
  await app.tap('绑定')
  await app.sees('该手机号已绑定其他账号')
  await app.tap('返回')
  await eventually(() => expect(caller.fail).toHaveBeenCalledOnce())
  expect([isBindPhone(), heard]).toEqual([false, ['BindPhoneCancel']])
})

it('is not done before a fresh token tells of the phone', async () => {
  const { app } = await askForPhone('13912345678')
  // The phone is accepted here, but without a new token the screen may not report success.
  servers.faults.next(appEndpoints.RefreshToken, { offline: true, times: 4 })
  await app.tap('绑定')
  await app.sees('验证失败,请重新打开APP')
  await app.tap('返回')
  expect(heard).toEqual(['BindPhoneCancel'])
})

it('lets a request that needs a phone go on', async () => {
  const app = await openApp(`/${callerRoute}`, { as: 'patientWithoutPhone' })
  servers.faults.next(accountEndpoints.getUserInfo, { code: 4000, tips: '未绑定手机号' })
  // Not awaited yet: code 4000 opens the binding screen and the promise stays pending until the
  // phone is bound. Awaiting it here would block the steps that settle it.
  const answer = getNew(accountEndpoints.getUserInfo)
  await app.type('请输入手机号', '13912345678')
  await app.tap('获取验证码')
  await app.type('请输入验证码', sampleCode)
  await app.tap('绑定')
  expect((await answer)?.name).toBe(servers.world.users.sample('patientWithoutPhone').name)
  expect(app.screen()).toBe(callerRoute)
})
