import { beforeEach, expect, it, vi } from 'vitest'
import { ChatHub } from '../../server/hub/chatHub'
import type { Fault } from '../../server/core/faults'
import { signToken } from '../../server/core/tokens'
import { useLocalServers } from '../../testing/localServers'
import { useLocalHub } from '../../testing/useLocalHub'
import { appEndpoints } from './appEndpoints'
import * as chatClient from './chatClient'
import { envConfig } from './envConfig'
import { bbsuserId } from './ids'
import { events } from './events'
import './request' // fetches the tokens
import { getTokenInfo, getToken, setToken } from './storage'

const servers = useLocalServers()
const hub = useLocalHub(servers)
const realTimeout = setTimeout

beforeEach(() => {
  Object.assign(envConfig, { chatServerUrl: `${hub.origin}/local/chathub` })
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: new Date(2024, 2, 5, 10) })
  return () => chatClient.closeSignalR()
})

/** Lets the clock run, far faster than the network. */
async function pass(ms: number) {
  for (let passed = 0; passed < ms; passed += 50) {
    await vi.advanceTimersByTimeAsync(50)
    await new Promise((resolve) => realTimeout(resolve, 1))
  }
}

it.each<[step: string, Fault]>([
  ['/negotiate', { offline: true }],
  ['/negotiate', { status: 401 }],
  ['/connect', { offline: true }],
  ['/connect', { status: 503 }],
  ['/handshake', { offline: true }],
  ['/SetConnectedSourceAsync', { offline: true }],
  ['/idle', { offline: true, delayMs: 200 }],
  ['/HealthCheck', { status: 500 }],
  ['/SendTextAsync', { offline: true }],
  ['/SendTextAsync', { status: 500 }],
  ['/SendTextAsync', { answerLost: true }],
  ['/ReceiveEventAsync', { twice: true }],
])('has one connection again after a failure at %s %o, and hears each message once', async (step, fault) => {
  const accept = vi.spyOn(ChatHub.prototype, 'accept')
  const open = () => accept.mock.calls.filter(([socket]) => socket.readyState === socket.OPEN).length
  const answered: unknown[] = []
  const received: unknown[] = []
  const offs = [
    events.on('responseEvent', ({ data }) => answered.push(data)),
    events.on('receiveEvent', ({ Id }) => received.push(Id)),
  ]
  const counselor = servers.world.users.sample('counselor')

  servers.signIn('patient')
  servers.faults.next(step, { ...fault, times: 2 })
  chatClient.connect()
  let isSent = false
  for (let tempId = 0; tempId < 30 && !isSent; tempId++) {
    await pass(1000)
    expect(open()).toBeLessThanOrEqual(1)
    if (tempId % 3 === 0) chatClient.sendHeart()
    isSent = await chatClient.sendText(counselor.id, '您好', tempId).then(
      () => true,
      () => false,
    )
    if (isSent) expect(answered.at(-1)).toBe(tempId)
  }
  await pass(200)
  expect([isSent, open()]).toEqual([true, 1])
  expect(received.length).toBeGreaterThan(0)
  expect(new Set(received).size).toBe(received.length)
  for (const off of offs) off()
})

it('renews a token that has run out in the background, and tries again when it could not', async () => {
  const refreshes = () => servers.sentTo(appEndpoints.RefreshToken).length
  servers.signIn('patient')
  const runOut = signToken({ ...(getTokenInfo(getToken()) as object), accessExpire: '2024-03-04 10:00:00' }, new Date())
  setToken(runOut)
  servers.faults.next(appEndpoints.RefreshToken, { status: 502, times: 4 })
  chatClient.connect()
  while (refreshes() < 4) await pass(1000)
  expect(getToken()).toBe(runOut)

  const isSent = () =>
    chatClient.sendText(bbsuserId(1), '您好', 0).then(
      () => true,
      () => false,
    )
  while (!(await isSent())) await pass(1000)
  expect(refreshes()).toBe(5)
})
