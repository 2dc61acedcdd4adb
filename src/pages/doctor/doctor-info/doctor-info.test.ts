/*
 * Opens a counselor's page as different users and checks who may leave the counselor and where the
 * page leads afterwards. The page is put on top of another one, because closing it and going back
 * can only be seen with something below. Results are read from the screen, from the requests sent
 * and from the users in the test server's world.
 */
import { expect, it } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { consultantEndpoints } from '@/api/consultant'
import { appEndpoints } from '@/common/appEndpoints'
import { isBindDoctor } from '@/common/storage'
import { openPage, pageUrl } from '@/platform/navigation'

const heard = hear('refreshMyPage')
const callerRoute = 'pages/my/setting/about-us/about-us'

async function open(name: 'counselor' | 'teamMember', as: 'patient' | 'counselor' = 'patient') {
  const app = await openApp(`/${callerRoute}`, { as })
  const { id } = servers.world.users.sample(name)
  // Opened from the running app rather than as its first page, so that the caller's page lies
  // beneath it.
  await openPage(pageUrl('/pages/doctor/doctor-info/doctor-info', { docBbsid: id }))
  await app.sees('联系咨询师')
  return app
}

it('lets a patient leave the own counselor, whatever becomes of the token', async () => {
  const app = await open('counselor')
  await app.tap('解除绑定')
  await app.tap('取消')
  // Several in a row fail, so that repeated requests for the token do not get through either.
  servers.faults.next(appEndpoints.RefreshToken, { offline: true, times: 4 })
  await app.tap('解除绑定')
  await app.tap('确定')
  await app.sees('验证失败,请重新打开APP')
  // The unbinding itself has worked, on the server too. Only the renewal of the token after it has
  // failed, so the page stays open with a message.
  expect([app.toasts.includes('成功'), servers.world.users.sample('patient').counselorId]).toEqual([true, undefined])

  // The second round has just the token left to renew.
  await app.tap('解除绑定')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe(callerRoute))
  // One request over both rounds: a patient who has already left must not be unbound again.
  expect(servers.sentTo(consultantEndpoints.unBindConsultant)).toHaveLength(1)
  // The stored mark is cleared and the event is heard exactly once, although the user confirmed
  // twice.
  expect([isBindDoctor(), heard]).toEqual([false, ['refreshMyPage']])
})

it.each([
  ['another counselor', 'teamMember', 'patient'],
  ['a counselor who looks at one', 'counselor', 'counselor'],
] as const)('offers nobody to leave on the page of %s', async (_, name, as) => {
  const app = await open(name, as)
  // A patient's page asks the server whether leaving is possible, even for another counselor. A
  // counselor's page does not ask at all.
  await eventually(() =>
    expect(servers.sentTo(consultantEndpoints.isUnBindConsultant)).toHaveLength(as === 'patient' ? 1 : 0),
  )
  await app.tap('勋章') // by then everything is loaded
  // The button for leaving is the only one looked for by this class, so its absence means that
  // nothing is offered.
  expect(document.querySelector('.van-button--danger')).toBeNull()
})

it('leads back to the chat from which it was opened', async () => {
  const { id, name } = servers.world.users.sample('counselor')
  const chat = { toUserName: name, toUserId: id, SenderId: id, SenderType: 1 } as const
  const app = await openApp(pageUrl('/pages/chat/chat-detail/chat-detail', chat), { as: 'patient' })
  await openPage(pageUrl('/pages/doctor/doctor-info/doctor-info', { docBbsid: id }))
  await app.tap('联系咨询师')
  expect(app.screen()).toBe('pages/chat/chat-detail/chat-detail')
})
