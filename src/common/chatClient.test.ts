import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ChatHub, ChatHubOptions } from './chatHub'
import type { ChatMessage } from './chatTypes'
import { bbsuserId } from './ids'

type Client = typeof import('./chatClient')

/** A hub connection whose fate the tests decide. */
class FakeHub implements ChatHub {
  state: 'new' | 'starting' | 'open' | 'closed' = 'new'
  readonly calls: unknown[][] = []
  failCalls = false
  private settle: { resolve(): void; reject(error: Error): void } | undefined
  private isStopped = false
  private readonly whenStopped: (() => void)[] = []

  constructor(readonly options: ChatHubOptions) {
    hubs.push(this)
  }

  start(): Promise<void> {
    if (this.isStopped) return Promise.reject(new Error('stopped'))
    this.state = 'starting'
    return new Promise((resolve, reject) => {
      this.settle = { resolve, reject }
    })
  }

  call(...given: unknown[]): Promise<void> {
    this.calls.push(given)
    return this.state === 'open' && !this.failCalls ? Promise.resolve() : Promise.reject(new Error('no answer'))
  }

  stop(): Promise<void> {
    this.isStopped = true
    if (this.state === 'starting') return new Promise((resolve) => this.whenStopped.push(resolve))
    if (this.state === 'open') this.close()
    return Promise.resolve()
  }

  /** Ends the start: the connection stands, or not. */
  finishStart(succeeds: boolean) {
    if (this.state !== 'starting') return
    this.state = succeeds ? 'open' : 'closed'
    if (this.isStopped) this.state = 'closed' // what stands too late closes at once
    if (this.state === 'open') this.settle?.resolve()
    else this.settle?.reject(new Error('not started'))
    for (const stopped of this.whenStopped) stopped()
  }

  close() {
    if (this.state !== 'open') return
    this.state = 'closed'
    this.options.onClose()
  }
}

const hubs: FakeHub[] = []
const submitError = vi.fn()
vi.mock('./chatHub', () => ({
  createChatHub: (options: ChatHubOptions) => new FakeHub(options),
  isRefusedToken: () => false,
}))
vi.mock('./quorvelLog', () => ({ submitError: (...given: unknown[]) => submitError(...given) }))

let client: Client
let events: typeof import('./events').events
let storage: typeof import('./storage')

const login = (id: string) => storage.setItem('quorvel_bbsuserid', id)
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const last = () => hubs[hubs.length - 1] ?? expect.fail('no connection was made')
const openHubs = () => hubs.filter(({ state }) => state === 'open')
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
  last().finishStart(true)
  await pass()
  return last()
}

beforeEach(async () => {
  vi.useFakeTimers()
  vi.resetModules()
  hubs.length = 0
  submitError.mockClear()
  client = await import('./chatClient')
  events = (await import('./events')).events
  storage = await import('./storage')
  login('20003')
})

describe('connecting', () => {
  it('starts one connection, with the token of the moment, and only for a logged-in user', async () => {
    login('')
    client.connect()
    client.sendHeart()
    client.closeSignalR()
    expect(hubs).toEqual([])

    login('20003')
    storage.setItem('Token', 'token-of-login')
    client.sendHeart()
    await pass()
    client.sendHeart()
    client.connect()
    await pass(1000)
    const hub = await connected()
    client.connect()
    await pass(60_000)
    expect(hubs).toEqual([hub])
    expect(hub.options).toMatchObject({ url: '/local/chathub', token: '-of-login' })
    expect(hub.calls).toEqual([['HealthCheck'], ['SetConnectedSourceAsync', 'APP']])
  })

  it.each([
    [
      'a failed start',
      5000,
      async () => {
        client.connect()
        await pass()
        last().finishStart(false)
      },
    ],
    [
      'a failed send',
      1000,
      async () => {
        ;(await connected()).failCalls = true
        await expect(client.sendText(bbsuserId(1), '您好', 0)).rejects.toMatchObject({ kind: 'unanswered' })
      },
    ],
    [
      'a failed heartbeat',
      300,
      async () => {
        ;(await connected()).failCalls = true
        client.sendHeart()
      },
    ],
    [
      'a heartbeat after the connection closed',
      300,
      async () => {
        ;(await connected()).close()
        await pass(60_000)
        client.sendHeart()
      },
    ],
  ])('is tried again after %s (%i ms)', async (_, delayMs, fail) => {
    await fail()
    await pass(delayMs - 1)
    expect(hubs).toHaveLength(1)
    await pass(1)
    expect(hubs).toHaveLength(2)
    expect(last().state).toBe('starting')
    expect(openHubs()).toEqual([])
  })

  it('goes on every 5,000 ms while the hub is down, however often the app came to the foreground', async () => {
    client.connect()
    for (let show = 0; show < 5; show++) {
      await pass(300)
      last().finishStart(false)
      client.sendHeart()
    }
    const triesIn = async (seconds: number) => {
      const before = hubs.length
      for (let second = 0; second < seconds; second++) {
        await pass(1000)
        last().finishStart(false)
      }
      return hubs.length - before
    }
    await triesIn(5)
    expect(await triesIn(20)).toBe(4)
    login('')
    expect(await triesIn(20)).toBe(0)
  })

  it('closes what opens after a logout, and only then opens the next', async () => {
    client.connect()
    await pass()
    const first = last()
    client.closeSignalR()
    login('20004')
    client.connect()
    await pass()
    expect(last().state).toBe('new')
    first.finishStart(true)
    await pass()
    expect([first.state, last().state]).toEqual(['closed', 'starting'])
  })

  it("never uses another user's connection", async () => {
    const first = await connected()
    login('20004') // the shop's refusal of a login clears the user without closing the hub
    await connected()
    expect([first.state, last().state, hubs.length]).toEqual(['closed', 'open', 2])
  })
})

describe('sending', () => {
  const card = { Title: '控糖方案', Type: 8 }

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
    await expect(send(client)).rejects.toThrow('SignalR  Closed')
    const hub = await connected()
    await expect(send(client)).resolves.toBeUndefined()
    expect(hub.calls.at(-1)).toEqual([method, argument])

    hub.failCalls = true
    await expect(send(client)).rejects.toMatchObject({ kind: 'unanswered' })
    await expect(send(client)).rejects.toThrow('SignalR  Closed')
    expect(submitError.mock.calls).toEqual(
      isReported ? [[`${method}: {"name":"Error","message":"no answer"}`, 'error_chat']] : [],
    )
  })

  it('is refused after the connection closed, which alone brings no new one', async () => {
    const hub = await connected()
    hub.close()
    await expect(client.sendText(bbsuserId(1), '您好', 0)).rejects.toThrow('SignalR  Closed')
    await pass(60_000)
    expect(hubs).toEqual([hub])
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
    for (const received of [numbered, { ...numbered }, message({ Id: 6 }), message(), message()])
      onEvent('ReceiveEventAsync', received)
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

  it.each([1, 2, 3, 4, 5, 6, 7, 8])(
    'keeps to one connection and hands each message on once, whatever fails when (%i)',
    async (seed) => {
      let state = seed * 7919
      const below = (limit: number) => (state = (state * 48271) % 2147483647) % limit
      let sent = 0
      let heard = 0
      events.on('receiveEvent', () => {
        heard++
      })
      const happenings = [
        () => client.connect(),
        () => client.sendHeart(),
        () => client.closeSignalR(),
        () => login(['', '20003', '20004'][below(3)] ?? ''),
        () => client.sendText(bbsuserId(1), '您好', 0).catch(() => undefined),
        () => {
          last().failCalls = true
        },
        () => last().close(),
        () => hubs.forEach((hub) => hub.finishStart(below(3) > 0)),
        () => hubs.forEach((hub) => hub.finishStart(true)),
      ]
      client.connect()
      for (let step = 0; step < 500; step++) {
        void happenings[below(happenings.length)]?.()
        await pass([0, 0, 50, 300, 1000, 5000][below(6)])
        expect(openHubs().length).toBeLessThanOrEqual(1)
        // The hub delivers to whatever is open.
        for (const hub of openHubs()) hub.options.onEvent('ReceiveEventAsync', message({ Id: ++sent }))
        expect(heard).toBe(sent)
      }

      // Once all is well again, the next heartbeat or login brings the connection back.
      for (const hub of hubs) hub.failCalls = false
      login('20003')
      client.sendHeart()
      client.connect()
      for (let second = 0; second < 10; second++) {
        await pass(1000)
        for (const hub of hubs) hub.finishStart(true)
      }
      await pass()
      await expect(client.sendText(bbsuserId(1), '您好', 0)).resolves.toBeUndefined()
    },
  )
})
