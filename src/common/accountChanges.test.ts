import { beforeEach, expect, it, vi } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { testNow } from '../../testing/setup'
import { openPage, pageStack } from '@/platform/navigation'
import { appEndpoints } from './appEndpoints'
import { Endpoint, type RequestMethod } from './endpoint'
import { events } from './events'
import { loginOut } from './loginUtil'
import * as request from './request'
import { getbbsUserId, isLogin } from './storage'
import { refreshToken, setToken } from './token'

vi.mock('@/platform/navigation')

const servers = useLocalServers()
const save = new Endpoint<RequestMethod, { by: string }, void>('/save')
const accounts = ['patient', 'newUser', 'counselor'] as const
const faults = [{ code: 4004 }, { status: 401 }, { code: 20001 }, { offline: true }, { delayMs: 700 }]

/** The same numbers in every run. */
function dice(seed: number) {
  let state = seed * 7919 + 13
  return <Side>(sides: readonly Side[]): Side => {
    state = (state * 48271) % 2147483647
    return sides[state % sides.length] as Side
  }
}

beforeEach(() => {
  vi.useFakeTimers({ now: testNow, toFake: ['Date', 'setTimeout', 'clearTimeout', 'performance'] })
  vi.mocked(openPage).mockResolvedValue({ hooks: { once: () => () => undefined } } as never)
  vi.mocked(pageStack).mockReturnValue([])
  for (const method of ['log', 'warn'] as const) vi.spyOn(console, method).mockReturnValue()
})

it('saves nothing in the name of another, however logins, logouts, lost tokens and late answers follow each other', async () => {
  const saved: string[] = []
  for (const family of [servers.main, servers.newApi, servers.shop])
    family.on(save, ({ by }, user) => void saved.push(`${by} as ${user.id}`))
  const idOf = (name: (typeof accounts)[number]) => String(servers.world.users.sample(name).id)

  let last = ''

  for (let seed = 0; seed < 500; seed++) {
    const roll = dice(seed)
    const steps = {
      logIn() {
        const name = roll(accounts)
        last = idOf(name)
        setToken(servers.issueToken(servers.world.users.sample(name)))
        events.emit('LoginSuccess', {})
      },
      logOut() {
        last = ''
        loginOut()
      },
      refresh: () => refreshToken(),
      save() {
        const post = request[roll(['post', 'postNew', 'postShop'] as const)] as typeof request.post<typeof save>
        if (isLogin()) post(save, { by: getbbsUserId() }).catch(() => undefined)
      },
      expire: () => vi.setSystemTime(Date.now() + 3 * 3_600_000),
      fail: () => servers.faults.next(roll([save, appEndpoints.RefreshToken]), roll(faults)),
    }
    for (let count = 0; count < 8; count++) {
      steps[roll(['logIn', 'logIn', 'logOut', 'refresh', 'save', 'save', 'save', 'expire', 'fail'] as const)]()
      await pass(roll([0, 1, 20, 200, 600]))
    }
    await pass(10_000)
    if (isLogin()) expect([seed, getbbsUserId()]).toEqual([seed, last]) // a server may have ended it
    servers.faults.clear()
  }
  expect(new Set(saved)).toEqual(new Set(accounts.map((name) => `${idOf(name)} as ${idOf(name)}`)))
})

/** Lets answers come between the timers. */
async function pass(ms: number): Promise<void> {
  for (let passed = 0; passed <= ms; passed += 100) {
    await new Promise(setImmediate)
    await vi.advanceTimersByTimeAsync(Math.min(100, ms))
  }
}
