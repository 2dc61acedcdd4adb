/*
 * Runs the real chat client and SignalR against a local hub, and breaks the connection at a chosen
 * step to see that it recovers. The timers are fake while the network is real, so `pass` moves the
 * clock in small steps and gives the sockets real time in between. The client is loaded once for
 * all tests, so each test must end by closing the connection.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { Fault } from '../../server/core/faults'
import { signToken } from '../../server/core/tokens'
import { useLocalServers } from '../../testing/localServers'
import { useLocalHub } from '../../testing/useLocalHub'
import { appEndpoints } from './appEndpoints'
import * as chatClient from './chatClient'
import { envConfig } from './envConfig'
import { events } from './events'
import './request' // fetches the tokens
import { getTokenInfo, getToken, setToken } from './storage'

const servers = useLocalServers()
const hub = useLocalHub(servers)
/**
 * Taken before the clock is faked; `pass` needs a timer that really waits.
 */
const realTimeout = setTimeout
/** Every socket that the phone has opened. */
const sockets: WebSocket[] = []

beforeEach(() => {
  sockets.length = 0
  // The class must extend the socket found here, since the global name is about to point to the
  // class itself.
  const Socket = WebSocket
  vi.stubGlobal(
    'WebSocket',
    class extends Socket {
      constructor(...given: ConstructorParameters<typeof Socket>) {
        super(...given)
        sockets.push(this)
      }
    },
  )
  Object.assign(envConfig, { chatServerUrl: `${hub.origin}/local/chathub` })
  // Only these are faked, so that Node's other scheduling, which the network relies on, goes on.
  // Months count from 0: the clock starts on 5 March 2024 at 10:00.
  vi.useFakeTimers({
    toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
    now: new Date(2024, 2, 5, 10),
  })
  return () => chatClient.closeSignalR()
})

/** Lets the clock run, far faster than the network. */
async function pass(ms: number) {
  // 90,000 ms make 180 steps of 500, each followed by a real millisecond. A length above 500 that
  // is no multiple of it is rounded up: 700 passes 1000.
  const step = Math.min(ms, 500)
  for (let passed = 0; passed < ms; passed += step) {
    await vi.advanceTimersByTimeAsync(step)
    await new Promise((resolve) => realTimeout(resolve, 1))
  }
}

/** Whether a text goes out, however long that takes. */
async function isSent(tempId = 0): Promise<boolean> {
  const { id } = servers.world.users.sample('counselor')
  let outcome: boolean | undefined
  const end = (is: boolean) => () => {
    outcome = is
  }
  chatClient.sendText(id, '您好', tempId).then(end(true), end(false))
  // The send may wait on both the clock and the network, so time moves on until it has settled
  // either way.
  while (outcome === undefined) await pass(50)
  return outcome
}

it.each<[step: string, Fault]>([
  ['/negotiate', { offline: true }],
  ['/negotiate', { status: 401 }],
  ['/negotiate', { delayMs: 600_000 }],
  ['/connect', { offline: true }],
  ['/connect', { status: 503 }],
  ['/connect', { delayMs: 600_000 }],
  ['/handshake', { offline: true }],
  ['/handshake', { delayMs: 600_000 }],
  ['/SetConnectedSourceAsync', { offline: true }],
  ['/idle', { offline: true, delayMs: 200 }],
  ['/idle', { silent: true, delayMs: 200 }],
  ['/HealthCheck', { status: 500 }],
  ['/SendTextAsync', { offline: true }],
  ['/SendTextAsync', { status: 500 }],
  ['/SendTextAsync', { answerLost: true }],
  ['/ReceiveEventAsync', { twice: true }],
])('comes back by itself after a failure at %s %o, and hears each message once', async (step, fault) => {
  // Counts sockets that are connecting or open, so a try that was given up but left its socket
  // behind shows as well.
  const open = () => sockets.filter(({ readyState }) => readyState <= WebSocket.OPEN).length
  const answered: unknown[] = []
  const received: unknown[] = []
  const offs = [
    events.on('responseEvent', ({ data }) => answered.push(data)),
    events.on('receiveEvent', ({ Id }) => received.push(Id)),
  ]

  servers.signIn('patient')
  // The fault strikes twice, so the first recovery can fail too.
  servers.faults.next(step, { ...fault, times: 2 })
  chatClient.connect()
  await pass(90_000)
  expect(open()).toBe(1)
  chatClient.sendHeart()
  let tries = 0
  // Two sends may fail, the third must not. The number of the try is its `TempId`, so the last
  // answer shows that this very send was taken.
  while (!(await isSent(++tries))) expect(tries).toBeLessThan(3)
  await pass(1000)
  expect([open(), answered.at(-1)]).toEqual([1, tries])
  expect(received.length).toBeGreaterThan(0)
  expect(new Set(received).size).toBe(received.length)
  for (const off of offs) off()
})

it('renews a token that has run out in the background, and tries again when it could not', async () => {
  const refreshes = () => servers.sentTo(appEndpoints.RefreshToken).length
  servers.signIn('patient')
  // Expired one day before the fake clock's start.
  const runOut = signToken({ ...(getTokenInfo(getToken()) as object), accessExpire: '2024-03-04 10:00:00' }, new Date())
  setToken(runOut)
  servers.faults.next(appEndpoints.RefreshToken, { status: 502, times: 4 })
  chatClient.connect()
  // All four renewals are let fail before a text is sent; the old token must survive them.
  while (refreshes() < 4) await pass(1000)
  expect(getToken()).toBe(runOut)

  while (!(await isSent()));
  // The fifth renewal succeeds, and no further one follows it.
  expect(refreshes()).toBe(5)
})
