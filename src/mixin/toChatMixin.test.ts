import { beforeEach, expect, it, vi } from 'vitest'
import { chatEndpoints } from '@/api/chat'
import { bbsuserId } from '@/common/ids'
import { chatGroup } from '@/api/chatGroup'
import { events } from '@/common/events'
import { pages } from '@/pages'
import { notices } from '@/platform/dialogs'
import { restoreStack } from '@/platform/navigation'
import { pageStack, setUpScreens } from '@/platform/screens'
import { useLocalServers } from '../../testing/localServers'
import { useToChat } from './toChatMixin'

const servers = useLocalServers()
const { _toChatMessage, _toChatMessagePrivate, _toChatMessagePrivateByDocbbsId, _getChatGorupId } = useToChat()
/** What stands over the home tab. */
const shown = () =>
  pageStack()
    .slice(1)
    .map(({ route, query }) => [route.split('/').at(-1), query])
const counselor = () => servers.world.users.sample('counselor')
const privateChat = () => {
  const { id, name } = counselor()
  return ['chat-detail', { toUserName: name, toUserId: `${id}`, SenderId: `${id}`, SenderType: '1' }]
}

function start(): void {
  setUpScreens(pages, () => undefined)
  restoreStack([])
}

beforeEach(start)

it('opens the group chat where the pair has one, and the private chat on wish or without one', async () => {
  servers.signIn('patient')
  await _toChatMessage()
  await _toChatMessagePrivate()
  expect(shown()).toEqual([['chat-group', { id: '6001', SenderId: '6001', SenderType: '2' }], privateChat()])

  start()
  servers.signIn('patientWithoutPhone')
  await _toChatMessage()
  expect(shown()).toEqual([privateChat()])
})

it.each([
  ['the counselor is unknown', chatEndpoints.getBindConsultantInfo, { code: 500, tips: '服务器忙' }, '服务器忙'],
  ['nobody has said why', chatEndpoints.getBindConsultantInfo, { code: 500, tips: '' }, '操作失败，请重试'],
  ['they have parted', chatEndpoints.getBindConsultantInfo, { body: '{"code":200,"data":null}' }, '请先选择咨询师'],
  ['the kind of chat is unknown', chatGroup.getChatType, { code: 500, tips: '服务器忙' }, '服务器忙'],
  ['the group list is empty', chatGroup.GetChatGorupByUserId, { body: '{"code":0,"data":[]}' }, '群信息获取失败'],
])('opens nothing when %s', async (_, path, fault, toast) => {
  servers.signIn('patient')
  servers.faults.next(path, fault)
  await _toChatMessage()
  expect([shown(), notices.toast]).toEqual([[], toast])
})

it('asks a guest to log in first, and ends when they do not', async () => {
  const done = _toChatMessage()
  expect(shown()).toEqual([['login', {}]])
  events.emit('LoginCancel', {})
  await done
  expect([shown().length, servers.requests]).toEqual([1, []])
})

it('opens the chat with a given counselor without a request', () => {
  _toChatMessagePrivateByDocbbsId({ docbbsid: bbsuserId(9), docName: '李&王' })
  expect(shown()).toEqual([['chat-detail', { toUserName: '李&王', toUserId: '9', SenderId: '9', SenderType: '1' }]])
  expect(servers.requests).toEqual([])
})

it('gives pairs of error and value', async () => {
  servers.signIn('patient')
  vi.spyOn(console, 'error').mockReturnValue()
  expect(await _getChatGorupId(servers.world.users.sample('patient').id)).toEqual([null, 6001])
  servers.faults.next(chatGroup.GetChatGorupByUserId, { offline: true })
  expect(await _getChatGorupId(bbsuserId(1))).toMatchObject([{ kind: 'unanswered' }, null])
})
