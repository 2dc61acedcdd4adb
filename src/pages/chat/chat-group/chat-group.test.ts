import { expect, it } from 'vitest'
import { chatGroup } from '@/api/chatGroup'
import { events } from '@/common/events'
import { bbsuserId } from '@/common/ids'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { type Chat, chatsOf } from '../../../../server/hub/chats'
import type { SampleAccountName } from '../../../../server/world/sampleAccounts'
import { eventually, servers } from '../../../../testing/app'
import { openChatApp } from '../../../../testing/openChatApp'

const groupChat = (): Chat => {
  const chat = chatsOf(servers.world).all.find(({ group }) => group)
  if (!chat) throw new Error('The sample world has no group')
  return chat
}

async function openGroup(as: SampleAccountName) {
  const id = groupChat().group?.id ?? 0
  const app = await openChatApp(pageUrl('/pages/chat/chat-group/chat-group', { id, SenderId: id, SenderType: 2 }), {
    as,
  })
  await app.sees('我和智能助手都在')
  return { app, id }
}

it('takes in what is said in the group, with the name of who has said it, and nothing else', async () => {
  const { app, id } = await openGroup('counselor')
  const message = {
    Id: 990_001,
    Type: 1,
    FromUserId: bbsuserId(20003),
    FromUserName: '陈建国',
    CreateTime: '2027-01-01 09:00:00',
  }
  events.emit('receiveEvent', { ...message, ChatType: 2, GroupId: id + 1, Content: '别的群' })
  events.emit('receiveEvent', { ...message, ChatType: 1, Content: '私聊' })
  events.emit('receiveEvent', { ...message, ChatType: 2, GroupId: id, Content: '[#ar]大家好', FromUserRemark: '老陈' })
  await app.sees('[#ar]大家好')
  expect(app.text()).toContain('老陈（陈建国）')
  expect(app.text()).not.toMatch(/别的群|私聊/)
})

it('sends to the group and puts a text to the assistant there', async () => {
  const { app } = await openGroup('patient')
  await app.type('消息', '水果能吃吗？')
  document.querySelector('form')?.requestSubmit()
  await eventually(() => expect(groupChat().messages.some(({ Content }) => Content === '水果能吃吗？')).toBe(true))
  await eventually(() => expect(document.querySelectorAll('.chat-row__ask')).not.toHaveLength(0))
  await app.tap('点我提问')
  await eventually(() => expect(groupChat().messages.some(({ Type }) => Type === 1001)).toBe(true))
  await app.sees('以上信息来自沃岚糖小帆智能助手')
})

it('shows an own text once, though the hub tells of it, too', async () => {
  const { app } = await openGroup('patient')
  servers.faults.next('/ReceiveEventAsync', { answerLost: true }) // a reply would make the app load the text's number
  await app.type('消息', '我头晕')
  document.querySelector('form')?.requestSubmit()
  const stored = () => groupChat().messages.find(({ Content }) => Content === '我头晕')
  await eventually(() => expect(stored()).toBeDefined())
  events.emit('receiveEvent', stored()!)
  await eventually(() => expect(groupChat().messages.at(-1)?.Content).not.toBe('我头晕'))
  await pause(200)
  expect(app.texts('.chat-bubble').filter((text) => text === '我头晕')).toHaveLength(1)
})

it('is renamed by the counselor once the server has taken the name', async () => {
  const { app } = await openGroup('counselor')
  await app.tap('更多')
  await app.tap('群聊名称')
  servers.faults.next(chatGroup.UpdateChatGroupName, { code: 500, tips: '名称已被使用' })
  await app.type('请输入群聊名称', '控糖一组')
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toContain('名称已被使用'))
  await app.tap('确定')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  await app.sees('控糖一组')
  expect(groupChat().group?.name).toBe('控糖一组')

  await app.tap('返回')
  await eventually(() => expect(document.querySelector('h1')?.textContent).toBe('控糖一组'))
})

it('asks whose introduction stays where two counselors have written one', async () => {
  const { app } = await openGroup('counselor')
  const group = groupChat().group!
  const [mine, theirs] = [
    '每周三晚上八点，咨询师在群里回答大家的问题',
    '每天早上七点，请把空腹血糖发到群里，一起看变化',
  ]
  await app.tap('更多')
  await app.tap('群简介')
  await app.type('请输入群简介', mine)
  group.intro = theirs
  await app.tap('确定')
  await app.sees(theirs)
  await app.tap('保留对方的内容')
  await eventually(() => expect(app.toasts).toContain('保存成功'))
  expect(group.intro).toBe(theirs)
})
