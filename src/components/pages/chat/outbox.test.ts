import { beforeEach, expect, it, vi } from 'vitest'
import type { ChatMessage } from '@/common/chatTypes'
import { bbsuserId } from '@/common/ids'

let outbox: typeof import('./outbox')
let storage: typeof import('@/common/storage')
let events: typeof import('@/common/events').events

async function restart() {
  vi.resetModules()
  outbox = await import('./outbox')
  storage = await import('@/common/storage')
  events = (await import('@/common/events')).events
}
beforeEach(async () => {
  await restart()
  storage.setItem('quorvel_bbsuserid', '20003')
})

const message = (Content: string, fields: Partial<ChatMessage> = {}): ChatMessage => ({
  Type: 1,
  FromUserId: bbsuserId(20003),
  CreateTime: '2024-03-05 10:00:00',
  Content,
  TempId: outbox.takeTempId(),
  MessageStatus: true,
  ...fields,
})
const left = (conversation = '1') =>
  outbox
    .outboxOf(conversation)
    .messages.map(({ Content, MessageStatus, mayHaveArrived }) => [Content, MessageStatus, !!mayHaveArrived])

it('keeps what was not accepted over a restart, marked by what is known of it', async () => {
  const box = outbox.outboxOf('1')
  const accepted = message('早')
  box.add(accepted)
  box.add(message('我低血糖了'))
  box.add(message('没有网络', { MessageStatus: false }))
  events.emit('responseEvent', { code: 0, data: accepted.TempId })
  await restart()
  expect(left()).toEqual([
    ['早', true, false], // the history has it, and its copy may not be taken for an equal text that has failed
    ['我低血糖了', false, true],
    ['没有网络', false, false],
  ])
  expect(left('2')).toEqual([])
})

it('keeps nothing once all is accepted, deleted or numbered by the history', async () => {
  const box = outbox.outboxOf('1')
  const [accepted, deleted, numbered] = [message('早'), message('删'), message('有')]
  for (const item of [accepted, deleted, numbered]) box.add(item)
  events.emit('responseEvent', { code: 0, data: accepted.TempId })
  box.remove(deleted)
  numbered.Id = 5
  box.keep()
  expect(left()).toEqual([])
  await restart()
  expect(left()).toEqual([])
})

it('shows nothing of it to the next user, nor after a logout', () => {
  outbox.outboxOf('1').add(message('我低血糖了'))
  storage.setItem('quorvel_bbsuserid', '20004')
  expect(left()).toEqual([])
  storage.setItem('quorvel_bbsuserid', '20003')
  expect(left()).toHaveLength(1)
  storage.forgetUser()
  expect(left()).toEqual([])

  const box = outbox.outboxOf('1')
  box.add(message('我头晕'))
  storage.forgetUser()
  storage.clear()
  box.keep() // a send that fails after the logout
  expect(JSON.stringify(localStorage)).not.toContain('我头晕')
})
