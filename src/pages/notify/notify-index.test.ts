/*
 * Opens the notify tab in a running app against a simulated server and checks its rows, dots,
 * badge and notices. The tests shape the server's data or its next answers, then tap or emit the
 * events that the page listens to. The results arrive asynchronously, so they poll with eventually
 * until the screen or the list of requests agrees. Data that the first load must show has to be
 * set before the page opens, since the list is fetched as soon as the tab is seen.
 */
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { chatsOf } from '../../../server/hub/chats'
import { eventually, openApp, servers } from '../../../testing/app'
import { noticeLines, notify } from '@/api/notify'
import { patientChatEndpoints } from '@/api/chat'
import { myCountEndpoints } from '@/api/myCounts'
import { events } from '@/common/events'
import { getNew } from '@/common/request'
import { tabs } from '@/common/tabs'
import { conversationOf, markFailed, outboxOf } from '@/components/pages/chat/outbox'
import { tabMarks } from '@/platform/navigation'
import { pause } from '@/platform/pause'

vi.mock('@/common/channel', () => ({ getChannelIsHuawei: () => Promise.resolve(false) }))

/**
 * Gives the titles of rows that hold an i element, conversations and notices alike. Reading just
 * the first child node leaves out whatever follows the name inside the title.
 */
const dotted = () =>
  [...document.querySelectorAll('.notice-row')]
    .filter((row) => row.querySelector('i'))
    .map((row) => row.querySelector('strong')?.firstChild?.textContent)

it('marks who has written, and asks for the list when somebody new does', async () => {
  const { users } = servers.world
  const counselor = users.sample('counselor')
  // Without this, a dot could come from messages that were unread from the start instead of from
  // the event below.
  for (const chat of chatsOf(servers.world).all) chat.unreadBy.clear()
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.sees(counselor.name)
  expect(dotted()).not.toContain(counselor.name)
  // The same counselor writes, but to a group. The handler matches private messages alone, so it
  // finds no row, loads the list again and leaves the counselor's own row without a dot.
  const ofGroup = { ChatType: 2, GroupId: 6001, FromUserId: counselor.id, Type: 1, CreateTime: '2024-03-05 10:00:00' }
  const known = servers.sentTo(patientChatEndpoints.getChatList).length
  events.emit('receiveEvent', ofGroup)
  await eventually(() => expect(servers.sentTo(patientChatEndpoints.getChatList)).toHaveLength(known + 1))
  expect(dotted()).not.toContain(counselor.name)

  const message = { Type: 1, CreateTime: '2024-03-05 10:00:00', Content: '记得测血糖' }
  events.emit('receiveEvent', { ...message, FromUserId: counselor.id, FromUserName: counselor.name })
  await eventually(() => expect(dotted()).toContain(counselor.name))
  const asked = servers.sentTo(patientChatEndpoints.getChatList).length
  events.emit('receiveEvent', { ...message, FromUserId: users.sample('newUser').id })
  await eventually(() => expect(servers.sentTo(patientChatEndpoints.getChatList)).toHaveLength(asked + 1))
})

it('says that the chats could not be loaded, which is not that there are none', async () => {
  // The first load uses up this fault, so the retry gets a real answer, which must also take the
  // failure text away.
  servers.faults.next(patientChatEndpoints.getChatList, { status: 500 })
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.tap('重试')
  await app.sees(servers.world.users.sample('counselor').name)
  expect(app.text()).not.toContain('加载失败')
})

it('shows a chat as read though it was left before its read mark had arrived', async () => {
  const { users } = servers.world
  const [patient, counselor] = [users.sample('patient'), users.sample('counselor')]
  const chat = chatsOf(servers.world).between(patient.id, counselor.id)
  chatsOf(servers.world).add(chat, counselor, { Type: 1, Content: '记得测血糖' })
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await eventually(() => expect(dotted()).toContain(counselor.name))
  // Holds the read mark back for half a second, so that the list loaded on return still has the
  // chat as unread. The dot then has to go through the chatRead event.
  servers.faults.next(patientChatEndpoints.readMessage, { delayMs: 500 })
  document.querySelector<HTMLElement>('.notice-row')?.click()
  await app.sees('记得测血糖')
  await app.tap('返回')
  await eventually(() => expect(dotted()).toContain(counselor.name)) // the read mark is still on its way
  await eventually(() => expect(dotted()).not.toContain(counselor.name))
})

it('marks who has written while the list was on its way', async () => {
  const { users } = servers.world
  const [patient, counselor] = [users.sample('patient'), users.sample('counselor')]
  const chats = chatsOf(servers.world)
  const chat = chats.between(patient.id, counselor.id)
  for (const { unreadBy } of chats.all) unreadBy.clear()
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.sees(counselor.name)
  // Keeps the answer from before the message, to be served late as a stale list. This is itself
  // the second request after that of the opening page, so the load on hubConnected makes three.
  const data = await getNew(patientChatEndpoints.getChatList)
  servers.faults.next(patientChatEndpoints.getChatList, { body: JSON.stringify({ code: 200, data }), delayMs: 300 })
  events.emit('hubConnected', {})
  await eventually(() => expect(servers.sentTo(patientChatEndpoints.getChatList)).toHaveLength(3))
  events.emit('receiveEvent', chats.add(chat, counselor, { Type: 1, Content: '记得测血糖' }))
  // Outlasts the 300 ms of the stale answer. The event sets the dot at once, so an earlier check
  // would pass even if the old list then wiped it out. It survives because loadChats sees that
  // news has changed and loads again.
  await pause(600)
  expect(dotted()).toContain(counselor.name)
})

it('counts what comes, also when the app has begun on this tab', async () => {
  const { users } = servers.world
  const [patient, counselor] = [users.sample('patient'), users.sample('counselor')]
  const chats = chatsOf(servers.world)
  for (const chat of chats.all) chat.unreadBy.clear()
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.sees(counselor.name)
  const chat = chats.between(patient.id, counselor.id)
  for (const Content of ['您好', '记得测血糖', '空腹测'])
    events.emit('receiveEvent', chats.add(chat, counselor, { Type: 1, Content }))
  // Three messages in one chat count as 3, not as one conversation, and the server's own count
  // below must agree.
  await eventually(() => expect(tabMarks.badges[tabs.message]).toBe('3'))
  const count = (await getNew(myCountEndpoints.getIconState)).find(({ key }) => key === 'notreadchat')
  expect(count).toMatchObject({ count: 3 })
})

it('tells of a message that has not gone out', async () => {
  const { users } = servers.world
  const [patient, counselor] = [users.sample('patient'), users.sample('counselor')]
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.sees(counselor.name)
  const item = reactive({ Type: 1, FromUserId: patient.id, CreateTime: '', Content: '我头晕', MessageStatus: true })
  outboxOf(conversationOf(counselor.id)).add(item)
  // Gives the page time to draw the item, as an absence checked at once would prove little.
  await pause()
  expect(app.text()).not.toContain('没有发送成功')
  markFailed(item)
  await app.sees('[可能没有发送成功]')
})

it('shows the notices with their dots, and nothing of them to the next user of the phone', async () => {
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.sees('您的订单已发货')
  await app.tap('您的订单已发货')
  await app.sees('查看物流')
  await app.tap('返回')
  await eventually(() => expect(dotted()).not.toContain('物流通知'))
  events.emit('LoginOut', {})
  await eventually(() => expect(app.text()).not.toContain('您的订单已发货'))
  expect(servers.sentTo(notify.MessageClassIndex).length).toBeGreaterThan(0)
})

it('shows no conversation of the last user to who goes on in another account, also without a network', async () => {
  const app = await openApp('/pages/notify/notify-index', { as: 'patient' })
  await app.sees('林佳慧')
  // With the network gone, no new list can replace the old rows, so the name disappears only if
  // the page forgets it when the account changes.
  servers.faults.next('/', { offline: true, times: Infinity })
  servers.signIn('newUser') // as somebody who has applied as a counselor with another phone number
  events.emit('refreshIndexPage', {})
  await eventually(() => expect(app.text()).not.toContain('林佳慧'))
})

it.each(['notify-list-trade', 'notify-list-traffic'] as const)('leads from %s to the order', async (list) => {
  const app = await openApp(`/pages/notify/${list}`, { as: 'patient' })
  await app.sees('您的订单')
  document.querySelector<HTMLElement>('.order-notice')?.click()
  await app.sees('订单号')
})

// A br splits lines, a leading paragraph leaves an empty line before it, and of other tags just
// the text between them remains.
it.each([
  ['第一行<br/>第二行', ['第一行', '第二行']],
  ['<p>一</p><p>二</p>', ['', '一', '二']],
  ['<img src=x onerror=alert(1)>看<a href="x">这里</a>', ['看这里']],
])('reads %j as plain lines', (message, lines) => {
  expect(noticeLines(message)).toEqual(lines)
})
