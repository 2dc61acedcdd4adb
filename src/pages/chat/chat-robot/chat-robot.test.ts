import { expect, it, vi } from 'vitest'
import { pageUrl } from '@/platform/navigation'
import { eventually, servers } from '../../../../testing/app'
import { openChatApp } from '../../../../testing/openChatApp'
import { chatsOf } from '../../../../server/hub/chats'
import { assistantAnswer } from '../../../../server/hub/replies'

vi.mock('@/platform/pause', () => ({
  pause: (ms = 0) => new Promise((resolve) => setTimeout(resolve, ms / 100)),
}))

const question = '散步多久合适？'
const answers = () => document.querySelectorAll('.assistant-bubble')

async function ask() {
  const app = await openChatApp(
    pageUrl('/pages/chat/chat-robot/chat-robot', { toUserName: '智能助手', toUserId: -999 }),
    {
      as: 'patient',
    },
  )
  await eventually(() => expect(answers()).toHaveLength(2))
  await app.type('消息', question)
  await app.tap('发送')
  return app
}

it('types out what the assistant answers', async () => {
  const { sees } = await ask()
  await sees(assistantAnswer(question).slice(0, 12))
  expect(answers()).toHaveLength(3)
})

it.each([{ status: 500 }, { code: 4001, tips: '发送太频繁' }])(
  'asks nothing when the question itself has not gone out: %j',
  async (fault) => {
    servers.faults.next('/SendTextAsync', fault)
    const { sees } = await ask()
    await sees(question)
    await eventually(() => expect(document.querySelectorAll('.chat-row__failed')).toHaveLength(1))
    expect(answers()).toHaveLength(2)
  },
)

it('answers once a question of which only the confirmation was lost', async () => {
  servers.faults.next('/SendTextAsync', { answerLost: true })
  const { sees } = await ask()
  await sees(assistantAnswer(question).slice(0, 12))
  expect(servers.requests.filter(({ path }) => path === '/SendChatRobotTextAsync')).toHaveLength(1)
  expect(answers()).toHaveLength(3)
})

it.each([
  ['shows an answer of which no piece has come', false, assistantAnswer(question)],
  ['does not wait for ever for an answer', true, '网络连接失败，请稍后再试'],
])('%s', async (_, isNeverWritten, expected) => {
  servers.faults.next('/ReceiveRobotEventAsync', { answerLost: true, times: 99 })
  const { sees } = await ask()
  const { messages } = chatsOf(servers.world).withAssistant(servers.world.users.sample('patient').id)
  await eventually(() => expect(messages.at(-1)?.Content).toBe(assistantAnswer(question)))
  if (isNeverWritten) messages.pop()
  await sees(expected)
  expect(answers()).toHaveLength(3)
})

it.each([
  ['completes an answer of which only the first pieces have come', true, assistantAnswer(question)],
  ['leaves it as it is where the history has no more', false, assistantAnswer(question).slice(0, 16)],
])('%s', async (_, isStored, expected) => {
  servers.faults.next('/ReceiveRobotEventAsync', { times: 2 })
  servers.faults.next('/ReceiveRobotEventAsync', { answerLost: true, times: 99 })
  const { sees } = await ask()
  const { messages } = chatsOf(servers.world).withAssistant(servers.world.users.sample('patient').id)
  await eventually(() => expect(messages.at(-1)?.Content).toBe(assistantAnswer(question)))
  if (!isStored) messages.pop()
  await sees(expected)
  await new Promise((resolve) => setTimeout(resolve, 1_000)) // time enough for a wrong change to show
  await sees(expected)
  expect(answers()).toHaveLength(3)
})

it('types an answer out to its end while an earlier one waits for what was lost of it', async () => {
  servers.faults.next('/ReceiveRobotEventAsync', { times: 1 })
  servers.faults.next('/ReceiveRobotEventAsync', { answerLost: true, times: 99 })
  const { sees, type, tap } = await ask()
  const { messages } = chatsOf(servers.world).withAssistant(servers.world.users.sample('patient').id)
  await eventually(() => expect(messages.at(-1)?.Content).toBe(assistantAnswer(question)))
  await new Promise((resolve) => setTimeout(resolve, 100))
  servers.faults.clear()
  await type('消息', '可以吃水果吗？')
  await tap('发送')
  await sees(assistantAnswer(question).slice(0, 8))
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(document.querySelectorAll('.typer')).toHaveLength(2)
})

it('says so when the assistant cannot be asked', async () => {
  servers.faults.next('/SendChatRobotTextAsync', { code: 500, tips: '助手忙' })
  const { sees, toasts } = await ask()
  await sees('网络连接失败，请稍后再试')
  expect(toasts).toContain('助手忙')
})
