/*
 * Drives the chat client against a fake hub that records calls and answers or fails as a test
 * asks, so reconnecting, sending and receiving run without a network. The client keeps its
 * account, its count of files under way and its remembered messages in module variables, so the
 * modules are loaded afresh before each test. A test then connects, takes the newest fake from
 * `hubs`, and plays the server through `options.onEvent` and `options.onClose`. The clock is fake:
 * a timer in the client fires only when `pass` moves it.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ChatHub, ChatHubOptions } from './chatHub'
import type { ChatMessage } from './chatTypes'
import { bbsuserId } from './ids'

type Client = typeof import('./chatClient')

/** A hub connection whose fate the tests decide. */
class FakeHub implements ChatHub {
  readonly calls: unknown[][] = []
  failCalls = false

  constructor(readonly options: ChatHubOptions) {
    hubs.push(this)
  }

  /**
   * Giving up a connection means aborting its signal, so that alone decides whether the fake still
   * answers.
   */
  get isOpen() {
    return !this.options.signal.aborted
  }

  /**
   * An arrow function, because the client takes `call` out of the hub and calls it without `this`.
   * Calls that fail are recorded too.
   */
  call = (...given: unknown[]): Promise<void> => {
    this.calls.push(given)
    return this.isOpen && !this.failCalls ? Promise.resolve() : Promise.reject(new Error('no answer'))
  }
}

const hubs: FakeHub[] = []
const submitError = vi.fn()
let canStart = true
// `vi.mock` is hoisted above the declarations, so the factory touches `canStart` and `FakeHub`
// only inside the function, when a connection is opened. With `isRefusedToken` at false, a failed
// start never leads to a token renewal here.
vi.mock('./chatHub', () => ({
  openChatHub: async (options: ChatHubOptions) => {
    if (!canStart) throw new Error('not started')
    return new FakeHub(options)
  },
  isRefusedToken: () => false,
}))
vi.mock('./quorvelLog', () => ({ submitError: (...given: unknown[]) => submitError(...given) }))

let client: Client
let events: typeof import('./events').events
let storage: typeof import('./storage')

const login = (id: string) => storage.setItem('quorvel_bbsuserid', id)
/**
 * Even with 0 ms this lets pending promises run, which is enough for a connection to open.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const last = () => hubs[hubs.length - 1] ?? expect.fail('no connection was made')
const message = (fields: Partial<ChatMessage> = {}): ChatMessage => ({
  Type: 1,
  FromUserId: bbsuserId(7),
  CreateTime: '2024-03-05 10:00:00',
  Content: '好的',
  ...fields,
})

async function connected(): Promise<FakeHub> {
  client.connect()
  await pass()
  return last()
}

beforeEach(async () => {
  vi.useFakeTimers()
  // The reset must come before the three imports: `events` and `storage` have to be the same
  // instances that the fresh client uses, or listeners and logins would not reach it.
  vi.resetModules()
  hubs.length = 0
  canStart = true
  submitError.mockClear()
  client = await import('./chatClient')
  events = (await import('./events')).events
  storage = await import('./storage')
  login('20003')
})

describe('connecting', () => {
  it('has one connection, with the token of the moment, and only for a logged-in user', async () => {
    login('')
    client.connect()
    client.sendHeart()
    client.closeSignalR()
    await pass(60_000)
    expect(hubs).toEqual([])

    login('20003')
    storage.setItem('Token', 'token-of-login')
    client.sendHeart()
    await pass()
    client.connect()
    client.sendHeart()
    await pass(60_000)
    // Two heartbeats and two connects share one connection. The token is expected without the
    // first five characters of the stored one, and just one health check follows the greeting
    // within the minute.
    expect(hubs).toEqual([last()])
    expect(last().options).toMatchObject({ url: '/local/chathub', token: '-of-login' })
    expect(last().calls).toEqual([['SetConnectedSourceAsync', 'APP'], ['HealthCheck']])
  })

  it("never uses another user's connection", async () => {
    const first = await connected()
    login('20004') // the shop's refusal of a login clears the user without closing the hub
    await client.sendText(bbsuserId(1), '您好', 0)
    // The first hub has had one call, the greeting: `send` runs `connect`, which sees the other
    // account and closes the old line before the text goes out.
    expect([first.isOpen, first.calls.length, last().isOpen, hubs.length]).toEqual([false, 1, true, 2])

    login('')
    // The lost line makes the client open another, but `open` calls `connect` first. That finds no
    // user and closes, so no third hub is made.
    last().options.onClose()
    await pass(60_000)
    expect(hubs).toHaveLength(2)
  })
})

describe('sending', () => {
  const card = { Title: '控糖方案', Type: 8 }

  // Each row holds the hub method, the send, the one argument expected and whether a failure is
  // reported. A single receiver given as text becomes a number, '123' to 123, while `ToUserList`
  // keeps its ids as given and `ToUserId` is then -1.
  it.each<[string, (client: Client) => Promise<void>, object, boolean]>([
    [
      'SendTextAsync',
      (to) => to.sendText(bbsuserId('123'), '您好', 4),
      { TempId: 4, ToUserId: 123, Content: '您好' },
      true,
    ],
    [
      'SendTextAsync',
      (to) => to.MassText([bbsuserId('1'), bbsuserId(2)], '您好'),
      { ToUserId: -1, ToUserList: ['1', 2], Content: '您好' },
      true,
    ],
    [
      'SendFileAsync',
      (to) => to.sendImage(bbsuserId('123'), 'AAAA', 4),
      { ToUserId: 123, TempId: 4, FileData: 'AAAA', Type: 2 },
      true,
    ],
    [
      'SendFileAsync',
      (to) => to.sendSound(bbsuserId(123), 'AAAA', 3, 4),
      { TempId: 4, ToUserId: 123, FileData: 'AAAA', FileDescribe: 3, Type: 3 },
      true,
    ],
    [
      'SendCardAsync',
      (to) => to.SendCard([bbsuserId('1')], [card]),
      { ToUserId: -1, ToUserList: ['1'], CardList: [card] },
      true,
    ],
    [
      'SendGroupTextAsync',
      (to) => to.sendGroupText(['6'], '您好', 4),
      { TempId: 4, GroupId: ['6'], Content: '您好' },
      false,
    ],
    [
      'SendGroupFileAsync',
      (to) => to.sendGroupImage(['6'], 'AAAA', 4),
      { GroupId: ['6'], TempId: 4, FileData: 'AAAA', Type: 2 },
      true,
    ],
    [
      'SendGroupFileAsync',
      (to) => to.sendGroupSound(['6'], 'AAAA', 3, 4),
      { TempId: 4, GroupId: ['6'], FileData: 'AAAA', FileDescribe: 3, Type: 3 },
      true,
    ],
    ['SendGroupCardAsync', (to) => to.SendGroupCard(['6'], [card]), { GroupId: ['6'], CardList: [card] }, true],
    [
      'SendGroupRobotTextAsync',
      (to) => to.sendGroupRobotText(['6'], '您好', 9, 4),
      { TempId: 4, SourceId: 9, GroupId: ['6'], Content: '您好' },
      false,
    ],
    [
      'SendChatRobotTextAsync',
      (to) => to.sendChatRobotText(bbsuserId('-999'), '您好', 0, 4),
      { TempId: 4, SourceId: 0, ToUserId: -999, Content: '您好' },
      true,
    ],
  ])('%s', async (method, send, argument, isReported) => {
    const hub = await connected()
    await expect(send(client)).resolves.toBeUndefined()
    expect(hub.calls.at(-1)).toEqual([method, argument])

    // This hub now fails its health check as well, so the check after the failed send drops it and
    // the next send runs over a second hub. For files this needs `filesUnderWay` to be lowered
    // before that check, since `ask` skips the health check while a file is counted.
    hub.failCalls = true
    await expect(send(client)).rejects.toMatchObject({ kind: 'unanswered' })
    expect(submitError.mock.calls).toEqual(
      isReported ? [[`${method}: {"name":"Error","message":"no answer"}`, 'error_chat']] : [],
    )
    await expect(send(client)).resolves.toBeUndefined()
    expect(hubs).toHaveLength(2)
  })

  it('waits for a connection that has just closed, and fails when none comes', async () => {
    const hub = await connected()
    hub.options.onClose()
    // No time passes here, so the first new try must come without a timer delay.
    await client.sendText(bbsuserId(1), '您好', 0)
    expect(last().calls).toContainEqual(['SendTextAsync', expect.objectContaining({ Content: '您好' })])

    canStart = false
    last().options.onClose()
    // The failure is caught at once, because the rejection comes while the clock is being moved.
    // The 25 seconds have to cover the whole patience of a send, `startLimitMs` plus 5 seconds.
    // The kind is `unsent`, as the text never reached a hub.
    const outcome = client.sendText(bbsuserId(1), '在吗', 1).catch((error: unknown) => error)
    await pass(25_000)
    expect(await outcome).toMatchObject({ kind: 'unsent', message: 'SignalR  Closed' })
  })

  it('soon says of a text that has gone into a dead line that it has not arrived', async () => {
    const hub = await connected()
    // Replaced only after connecting, so the greeting has gone through. From now on a call, health
    // checks included, ends only when the connection is given up.
    hub.call = () => new Promise((_, reject) => hub.options.signal.addEventListener('abort', reject))
    // Without a `TempId` a text starts no doubt timer, so 20 silent seconds leave the line open.
    void client.MassText([bbsuserId(1), bbsuserId(2)], '明天复查').catch(() => {}) // a hub may take its time for many
    await pass(20_000)
    expect(hub.isOpen).toBe(true)
    // The `TempId` of 0 counts, since the client asks whether the field is there, not for its
    // value. The line is checked after 5 seconds, and the unanswered check must end it within the
    // 10 seconds allowed.
    const outcome = client.sendText(bbsuserId(1), '我低血糖了，头晕', 0).catch((error: unknown) => error)
    await pass(10_000)
    expect(await outcome).toMatchObject({ kind: 'unanswered' })
    expect([hub.isOpen, last().isOpen]).toEqual([false, true])
  })

  it('does not take a line for silent on which a picture is under way', async () => {
    const hub = await connected()
    hub.call = (method: unknown) => {
      hub.calls.push([method])
      return new Promise(() => {})
    }
    void client.sendImage(bbsuserId(1), 'AAAA', 4)
    // Lets the send get past its wait for the line and count its file; an earlier heartbeat would
    // still ask the hub.
    await pass()
    client.sendHeart()
    await pass(20_000)
    expect([hub.isOpen, hub.calls.at(-1)]).toEqual([true, ['SendFileAsync']])
  })
})

describe('receiving', () => {
  it('hands every event on as it came, a message that is delivered twice only once', async () => {
    const heard: unknown[] = []
    for (const name of ['responseEvent', 'receiveEvent', 'receiveRobotEvent'] as const)
      events.on(name, (payload) => heard.push([name, payload]))
    const { onEvent } = (await connected()).options
    const answer = { code: 1, msg: '对方不存在', data: 4 }
    const numbered = message({ Id: 5 })
    const piece = message({ Type: 1001, TempId: 4 })
    onEvent('ResponseEventAsync', answer)
    // The copy of `numbered` is another object with the same JSON text, so it is dropped. The two
    // messages without an `Id` are equal as well, but both are passed on. Five deliveries thus
    // give four events.
    for (const received of [numbered, { ...numbered }, message({ Id: 6 }), message(), message()])
      onEvent('ReceiveEventAsync', received)
    // Equal pieces of an answer are both kept, as an answer may repeat itself.
    for (const received of [piece, piece]) onEvent('ReceiveRobotEventAsync', received)
    expect(heard).toEqual([
      ['responseEvent', answer],
      ['receiveEvent', numbered],
      ['receiveEvent', message({ Id: 6 })],
      ['receiveEvent', message()],
      ['receiveEvent', message()],
      ['receiveRobotEvent', piece],
      ['receiveRobotEvent', piece],
    ])
  })

  it("reads numbers that come as texts, and no notes of the sender's phone", async () => {
    const heard: unknown[] = []
    for (const name of ['responseEvent', 'receiveEvent', 'receiveRobotEvent'] as const)
      events.on(name, (payload) => heard.push(payload))
    const { onEvent } = (await connected()).options
    // The null `Content` and the phone-only `TempId` and `MessageStatus` are left out, and the "T"
    // becomes a space. Only the robot event gets its `TempId` back, as the number 4, because it
    // ties the piece to its placeholder.
    const odd = { Type: '6', CreateTime: '2024-03-05T10:00:00', Content: null, TempId: '4', MessageStatus: false }
    onEvent('ResponseEventAsync', { code: '0', data: '4' } as never)
    onEvent('ReceiveEventAsync', odd as never)
    onEvent('ReceiveRobotEventAsync', odd as never)
    const read = { Type: 6, CreateTime: '2024-03-05 10:00:00' }
    expect(heard).toEqual([{ code: 0, data: 4 }, read, { ...read, TempId: 4 }])
  })
})
