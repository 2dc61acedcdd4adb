import { expect, it } from 'vitest'
import { pageUrl } from '@/platform/navigation'
import { chatsOf } from '../../../../server/hub/chats'
import { eventually, openApp, servers } from '../../../../testing/app'

it('lists what is said with one patient and opens the right kind of chat', async () => {
  const { users } = servers.world
  const patient = users.sample('patient')
  const chats = chatsOf(servers.world)
  chats.add(chats.between(patient.id, users.sample('counselor').id), patient, { Type: 1, Content: '[#ar]已上传血糖' })

  const app = await openApp(pageUrl('/pages/chat/chat-doctor-list/chat-doctor-list', { patbbsid: patient.id }), {
    as: 'counselor',
  })
  await app.sees('已上传血糖')
  expect(app.text()).not.toContain('[#ar]')
  expect(document.querySelectorAll('.notice-row')).toHaveLength(2)
  const dots = () => document.querySelectorAll('.notice-row i')
  expect(dots()).toHaveLength(1)

  await app.tap('已上传血糖')
  await eventually(() => expect(app.screen()).toBe('pages/chat/chat-detail/chat-detail'))
  expect(dots()).toHaveLength(0)
})
