import { expect, it } from 'vitest'
import { notify } from '@/api/notify'
import { events } from '@/common/events'
import { bbsuserId } from '@/common/ids'
import { pageUrl } from '@/platform/navigation'
import { eventually, openApp, servers } from '../../../testing/app'

it('counts each message of a patient once, and none once the chat is opened', async () => {
  const app = await openApp(pageUrl('/pages/notify/notify-chat', { type: 1 }), { as: 'counselor' })
  await app.sees('林俊杰')
  const row = () => [...document.querySelectorAll('.chat-contact')].find((one) => one.textContent.includes('陈建国'))
  const { id: FromUserId } = servers.world.users.sample('patient')
  const message = { Type: 1, FromUserId: bbsuserId(FromUserId), CreateTime: '2027-01-01 08:07:00', Content: '在吗？' }
  events.emit('receiveEvent', { ...message, ChatType: 2, GroupId: 6001 })
  events.emit('receiveEvent', message)
  events.emit('receiveEvent', message)
  await eventually(() => expect(row()?.querySelector('.van-badge')?.textContent).toBe('2'))
  expect(row()?.textContent).toContain('01-01 08:07')

  await app.tap('在吗？')
  await eventually(() => expect(app.screen()).toBe('pages/chat/chat-detail/chat-detail'))
  events.emit('receiveEvent', message) // the open chat reads it
  await app.tap('返回')
  await eventually(() => expect(app.screen()).toBe('pages/notify/notify-chat'))
  await eventually(() => expect(row()?.querySelector('.van-badge')).toBeNull())
})

it('takes a deleted patient out, and shows them again when the server has refused', async () => {
  const app = await openApp(pageUrl('/pages/notify/notify-chat', { type: 1 }), { as: 'counselor' })
  await app.sees('林俊杰')
  const contacts = () => app.texts('.chat-contact strong')
  const before = contacts()
  const deleteFirst = () => document.querySelector<HTMLElement>('.chat-contact .van-button')?.click()
  servers.faults.next(notify.DeleteDoctorChatContact, { code: 500, tips: '服务器忙', delayMs: 300 })
  deleteFirst()
  await eventually(() => expect(contacts()).toEqual(before.slice(1)))
  await eventually(() => expect(contacts()).toEqual(before))

  deleteFirst()
  await eventually(() => expect(servers.sentTo(notify.DeleteDoctorChatContact)).toHaveLength(2))
  expect(contacts()).toEqual(before.slice(1))
})
