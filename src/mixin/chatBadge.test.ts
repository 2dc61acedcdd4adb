import { expect, it } from 'vitest'
import { sampleAccounts, sampleCode } from '../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../testing/app'
import { hubConnected } from '../../testing/openChatApp'
import { chatEndpoints } from '@/api/chat'
import { tabs } from '@/common/tabs'
import { tabMarks } from '@/platform/navigation'
import { pause } from '@/platform/pause'

const counts = () => servers.sentTo(chatEndpoints.GetPatientChatContactList).length

it.each([0, 1_500])('counts once after a login, with a hub that takes %i ms to connect', async (delayMs) => {
  const app = await openApp('/pages/notify/notify-index')
  await app.tap('首页')
  await app.tap('录入血糖')
  await app.type('请输入手机号', sampleAccounts.patient.login)
  await app.tap('获取验证码')
  await app.type('请输入验证码', sampleCode)
  await app.tap('我已经阅读并同意')
  servers.faults.next('/connect', { delayMs })
  const connected = hubConnected()
  await app.tap('登录')
  await connected
  await eventually(() => expect(tabMarks.badges[tabs.message]).toBeTruthy())
  await pause(2_000)
  expect(counts()).toBe(1)
})
