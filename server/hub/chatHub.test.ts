/*
 * Tests the chat hub over real sockets, mostly with the official SignalR client. phone() logs a
 * sample account in, connects it and records the events it hears; the tests then compare these
 * records with the chats kept in the world. Raw WebSockets are used where the official client
 * would hide the step being tested, such as a refused upgrade or a record cut in two. Replies and
 * streamed answers come from timers, so those tests poll with vi.waitFor.
 */
import { once } from 'node:events'
import { type HubConnection, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { ChatMessage, HubCalls } from '@/common/chatTypes'
import { bbsuserId } from '@/common/ids'
import { useLocalServers } from '../../testing/localServers'
import { signToken } from '../core/tokens'
import type { SampleAccountName } from '../world/sampleAccounts'
import { assistantAnswer } from './replies'
import { assistantId, chatsOf, messagesBefore } from './chats'
import { useLocalHub } from '../../testing/useLocalHub'

const servers = useLocalServers()
const hub = useLocalHub(servers)
const connections: HubConnection[] = []
// splice(0) empties the list while handing over its connections, so the next test does not stop
// them again.
afterEach(() => Promise.all(connections.splice(0).map((connection) => connection.stop())))

/** A phone with the official client; `heard` holds what the hub sent to it. */
async function phone(name: SampleAccountName) {
  const user = servers.world.users.sample(name)
  // Kept in order of arrival; many tests check that order as well as the content.
  const heard: [event: string, payload: Partial<ChatMessage>][] = []
  const connection = new HubConnectionBuilder()
    .withUrl(`${hub.origin}/local/chathub`, { accessTokenFactory: () => servers.issueToken(user) })
    .configureLogging(LogLevel.None)
    .build()
  // Handlers are registered before start(), so no event can arrive unheard.
  for (const event of ['ResponseEventAsync', 'ReceiveEventAsync', 'ReceiveRobotEventAsync']) {
    connection.on(event, (payload: ChatMessage) => heard.push([event, payload]))
  }
  connections.push(connection)
  await connection.start()
  // Ties the arguments to the method's entry in HubCalls, so a wrong payload fails the type check.
  const call = <Method extends keyof HubCalls>(method: Method, ...given: HubCalls[Method]) =>
    connection.invoke(method, ...given)
  return { user, heard, connection, call }
}

/**
 * The confirmation of a sent message. Without a TempId the data key is absent, because JSON drops
 * undefined values.
 */
const accepted = (TempId?: number) => [
  'ResponseEventAsync',
  { code: 0, msg: '', ...(TempId === undefined ? {} : { data: TempId }) },
]
const jpeg = 'data:image/jpeg;base64,/9j/4AE='

describe('messages', () => {
  it('reach the other phone, are confirmed and stay in the history', async () => {
    const patient = await phone('patient')
    const counselor = await phone('counselor')
    const chat = chatsOf(servers.world).between(patient.user.id, counselor.user.id)

    await patient.call('SetConnectedSourceAsync', 'APP')
    await patient.call('HealthCheck')
    await patient.call('SendTextAsync', { TempId: 3, ToUserId: counselor.user.id, Content: '空腹5.6' })
    await patient.call('SendFileAsync', { TempId: 4, ToUserId: counselor.user.id, FileData: jpeg, Type: 2 })
    // A ToUserId of -1 means that ToUserList names the receivers. The ids go out as strings here,
    // and the hub turns them into numbers.
    await counselor.call('SendCardAsync', {
      ToUserId: bbsuserId(-1),
      ToUserList: [bbsuserId(String(patient.user.id))],
      CardList: [{ Title: '控糖方案', Type: 8, ExtraId: 1 }],
    })

    const from = {
      FromUserId: patient.user.id,
      FromUserName: '陈建国',
      ToUserId: counselor.user.id,
      ChatType: 1,
      CreateTime: '2024-03-05 10:00:00',
    }
    // The counselor's own confirmation comes last and has no data, since the card was sent without
    // a TempId.
    expect(counselor.heard).toMatchObject([
      ['ReceiveEventAsync', { ...from, Type: 1, Content: '空腹5.6' }],
      ['ReceiveEventAsync', { ...from, Type: 2, FileUrl: `${hub.origin}/local/files/uploads/1.jpg` }],
      accepted(),
    ])
    expect(patient.heard).toMatchObject([
      accepted(3),
      accepted(4),
      ['ReceiveEventAsync', { FromUserId: counselor.user.id, Type: 8, Title: '控糖方案' }],
    ])
    // All three new messages come back although the last argument is 1. The check below finds
    // twenty older ones, so this chat has a history before the test starts.
    expect(messagesBefore(chat, '', 1)).toMatchObject([{ Content: '空腹5.6' }, { Type: 2 }, { Type: 8 }])
    expect(messagesBefore(chat, '2024-03-05 10:00:00', 20)).toHaveLength(20)
    // Only the card is unread. The counselor's two unread messages were cleared when the counselor
    // wrote in the same chat.
    expect([...chat.unreadBy]).toEqual([[patient.user.id, 1]])
  })

  it('of a group reach its members, and nobody else may write there', async () => {
    const [patient, counselor, stranger] = [await phone('patient'), await phone('counselor'), await phone('newUser')]
    const group = { GroupId: ['6001'] }
    // The group id goes out as the string '6001' and comes back as the number 6001.
    await patient.call('SendGroupTextAsync', { ...group, TempId: 1, Content: '大家好' })
    await stranger.call('SendGroupTextAsync', { ...group, TempId: 1, Content: '大家好' })
    // Exactly one event: the stranger's text was refused and reached nobody.
    expect(counselor.heard).toMatchObject([['ReceiveEventAsync', { ChatType: 2, GroupId: 6001, Content: '大家好' }]])
    expect(stranger.heard).toMatchObject([['ResponseEventAsync', { code: 500, msg: '您不在该群聊中', data: 1 }]])
  })

  it('of a group do not reach a counselor whom the patient has left', async () => {
    const [patient, counselor] = [await phone('patient'), await phone('counselor')]
    // Changes the user in the world directly while both phones stay connected, so membership has
    // to be worked out at the time of sending.
    Object.assign(patient.user, { counselorId: undefined })
    await patient.call('SendGroupTextAsync', { GroupId: ['6001'], TempId: 1, Content: '我换了咨询师' })
    await counselor.call('SendGroupTextAsync', { GroupId: ['6001'], TempId: 1, Content: '您好' })
    // The refusal is all the counselor hears, so the patient's message did not arrive either.
    expect(counselor.heard).toMatchObject([['ResponseEventAsync', { msg: '您不在该群聊中' }]])
  })

  it('to many leave a question unread that nobody has opened', async () => {
    const [patient, counselor] = [await phone('patient'), await phone('counselor')] // both write their own replies
    const asking = patient.user.id
    // Any second patient will do; two receivers make the next message one to many.
    const other = servers.world.users
      .patientsOf(servers.world.users.sample('counselor'))
      .find(({ id }) => id !== asking)
    const chat = chatsOf(servers.world).between(asking, counselor.user.id)
    // Set by hand, as if the patient had asked two questions that the counselor has not opened.
    chat.unreadBy.set(counselor.user.id, 2)
    const text = { TempId: 1, Content: '请按时测血糖' }
    await counselor.call('SendTextAsync', { ...text, ToUserId: bbsuserId(-1), ToUserList: [asking, other!.id] })
    expect(chat.unreadBy.get(counselor.user.id)).toBe(2)
    // With a single receiver the same text counts as an answer and clears the unread mark.
    await counselor.call('SendTextAsync', { ...text, ToUserId: asking })
    expect(chat.unreadBy.has(counselor.user.id)).toBe(false)
  })

  // Each row overrides part of a valid message: an unknown receiver, an empty list of receivers,
  // and a text of spaces only.
  it.each<[string, Partial<HubCalls['SendTextAsync'][0]>]>([
    ['对方不存在', { ToUserId: bbsuserId(1) }],
    ['对方不存在', { ToUserId: bbsuserId(-1), ToUserList: [] }],
    ['消息不能为空', { Content: ' ' }],
  ])('are refused: %s %o', async (msg, wrong) => {
    const { call, heard } = await phone('patient')
    await call('SendTextAsync', {
      TempId: 7,
      ToUserId: servers.world.users.sample('counselor').id,
      Content: '您好',
      ...wrong,
    })
    // toEqual on the whole record also proves that no other event arrived. data repeats the
    // TempId, by which a phone can tell which message failed.
    expect(heard).toEqual([['ResponseEventAsync', { code: 500, msg, data: 7 }]])
  })

  it('get a reply from people who have never been online', async () => {
    const { call, heard } = await phone('patient')
    const counselor = servers.world.users.sample('counselor')
    await call('SendTextAsync', { TempId: 1, ToUserId: counselor.id, Content: '您好' })
    // The counselor's account never connects in this test, so the hub writes the reply itself,
    // after the confirmation.
    await vi.waitFor(() =>
      expect(heard).toMatchObject([accepted(1), ['ReceiveEventAsync', { FromUserId: counselor.id, Type: 1 }]]),
    )
  })

  it('wait for whoever has been online, and nobody answers in their name', async () => {
    const patient = await phone('patient')
    // Going offline does not undo having been online: the hub keeps the patient's entry with no
    // connections in it.
    await patient.connection.stop()
    const { call, heard } = await phone('counselor')
    for (const id of [patient.user.id, servers.world.users.sample('meterPatient').id])
      await call('SendTextAsync', { ToUserId: id, Content: '今天测了吗？' })
    // Two confirmations and one reply. The reply comes from the account that never connected.
    await vi.waitFor(() => expect(heard).toHaveLength(3))
    expect(heard.at(-1)?.[1].FromUserId).not.toBe(patient.user.id)
  })
})

it.each([
  ['SendChatRobotTextAsync', { ToUserId: assistantId }, 1],
  ['SendGroupRobotTextAsync', { GroupId: ['6001'] }, 2],
] as const)('the assistant answers in pieces (%s)', async (method, to, ChatType) => {
  const { user, heard, call } = await phone('patient')
  const chats = chatsOf(servers.world)
  // The group's chat and the private chat with the assistant are separate, so the history must be
  // read from the one that was used.
  const chat = ChatType === 2 ? chats.group(6001, user.id) : chats.withAssistant(user.id)
  const question = '可以吃水果吗？'
  // The cast is needed because method is a union here, and no single payload type fits both calls.
  await call(method, { ...to, TempId: 5, Content: question } as never)
  const answer = assistantAnswer(question)
  // A function, so that each retry of waitFor filters what has been heard by then.
  const pieces = () => heard.filter(([event]) => event === 'ReceiveRobotEventAsync').map(([, piece]) => piece)
  await vi.waitFor(() =>
    expect(
      pieces()
        .map(({ Content }) => Content)
        .join(''),
    ).toBe(answer),
  )
  // Pieces hold at most eight characters, so this also requires an answer of more than 24.
  expect(pieces().length).toBeGreaterThan(3)
  // The pieces name the asking user as sender; Type 1001 is what marks them as the assistant's.
  expect(pieces()[0]).toMatchObject({ Type: 1001, FromUserId: user.id, ChatType, TempId: 5 })
  // The pieces are not stored one by one: the history holds a single message with the whole text.
  expect(messagesBefore(chat, '', 1)).toMatchObject([{ Type: 1001, Content: answer }])
})

describe('a connection', () => {
  // The tokens are functions so that they are made inside the running test, not while the table is
  // built. The expired one ended a second before the test world's 10:00:00, and the forged one has
  // its last six characters replaced.
  it.each<[string, () => string]>([
    ['no token', () => ''],
    ["a logged-out phone's", () => servers.issueToken()],
    ['an expired one', () => signToken({ bbsuserid: '20003', accessExpire: '2024-03-05 09:59:59' }, new Date())],
    ['a forged one', () => `${servers.issueToken(servers.world.users.sample('patient')).slice(0, -6)}AAAAAA`],
  ])('needs a valid token: %s', async (_, token) => {
    const connection = new HubConnectionBuilder()
      .withUrl(`${hub.origin}/local/chathub`, { accessTokenFactory: token })
      .configureLogging(LogLevel.None)
      .build()
    // The official client fails at the negotiate request already.
    await expect(connection.start()).rejects.toThrow('401')
    // A raw socket skips negotiation, so the upgrade has to check the token itself.
    const socket = new WebSocket(`${hub.origin}/local/chathub?access_token=${token()}`)
    expect(String(await once(socket, 'error'))).toContain('401')
  })

  it('keeps to the protocol, however its records are cut', async () => {
    const socket = new WebSocket(
      `${hub.origin}/local/chathub?access_token=${servers.issueToken(servers.world.users.sample('patient'))}`,
    )
    const heard: unknown[] = []
    // Each record ends with the character 1e, and one socket message may hold several. The empty
    // text after the last separator is filtered out.
    socket.on('message', (data) =>
      heard.push(
        ...String(data)
          .split('\u001e')
          .filter(Boolean)
          .map((record) => JSON.parse(record) as unknown),
      ),
    )
    await once(socket, 'open')
    // Half a handshake: the hub must keep it until the separator arrives with the next message.
    socket.send('{"protocol":"json",')
    // The rest of the handshake, a ping and a call share one message. The ping gets no answer of
    // its own.
    socket.send(
      '"version":1}\u001e{"type":6}\u001e{"type":1,"target":"HealthCheck","arguments":[],"invocationId":"0"}\u001e',
    )
    // toString exists on every plain object, so this checks that only the table's own methods can
    // be called. The second call has no invocationId and gets no completion; the last record is
    // not JSON and ends the connection.
    socket.send(
      '{"type":1,"target":"toString","arguments":[],"invocationId":"1"}\u001e{"type":1,"target":"HealthCheck","arguments":[]}\u001enonsense\u001e',
    )
    await once(socket, 'close')
    // The empty object answers the handshake. Type 3 completes a call and type 7 closes the
    // connection.
    expect(heard).toEqual([
      {},
      { type: 3, invocationId: '0' },
      { type: 3, invocationId: '1', error: "Unknown hub method 'toString'" },
      { type: 7, error: expect.stringContaining('SyntaxError') },
    ])
  })

  it('fails on order', async () => {
    const { faults } = servers
    const patient = await phone('patient')
    const text = { TempId: 1, ToUserId: assistantId, Content: '您好' }
    // Faults for the same step are used up in the order given: the first call throws, the second
    // is refused. The doubled event waits for the second call, because the first one sends no
    // response.
    faults.next('/SendTextAsync', { status: 500 })
    faults.next('/SendTextAsync', { code: 4001, tips: '发送太频繁' })
    faults.next('/ResponseEventAsync', { twice: true })
    await expect(patient.call('SendTextAsync', text)).rejects.toThrow('An unexpected error')
    await patient.call('SendTextAsync', text)
    const refusal = ['ResponseEventAsync', { code: 4001, msg: '发送太频繁', data: 1 }]
    expect(patient.heard).toEqual([refusal, refusal])

    // The call is carried out before the connection drops, so the message is in the history
    // although the sender sees an error.
    faults.next('/SendTextAsync', { answerLost: true })
    await expect(patient.call('SendTextAsync', text)).rejects.toThrow()
    expect(messagesBefore(chatsOf(servers.world).withAssistant(patient.user.id), '', 1)).toMatchObject([
      { Content: '您好' },
    ])

    // Walks through the steps of connecting in order; start() must reject at each.
    for (const step of ['/negotiate', '/connect', '/handshake']) {
      faults.next(step, { offline: true })
      await expect(patient.connection.start(), step).rejects.toThrow()
    }
    faults.next('/idle', { offline: true, delayMs: 5 })
    // Listens before start(), because the connection drops only 5 ms after the handshake.
    const closed = new Promise((resolve) => patient.connection.onclose(resolve))
    await patient.connection.start()
    await closed
  })
})
