import { beforeEach, expect, it, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { useLocalServers } from '../../testing/localServers'
import { testNow } from '../../testing/setup'
import { saveTemporaryFile } from '@/platform/files'
import { openPage, pageStack } from '@/platform/navigation'
import { appEndpoints } from './appEndpoints'
import { Endpoint, endpoint, type RequestMethod, withQuery } from './endpoint'
import { events } from './events'
import { type BbsuserId, bbsuserId } from './ids'
import * as request from './request'
import * as storage from './storage'

vi.mock('@/platform/navigation')
const openedScreen = { hooks: { once: () => () => undefined } } as never

const servers = useLocalServers()
const echo = new Endpoint<RequestMethod, { number: number }, number>('/echo')

beforeEach(() => {
  vi.useFakeTimers({ now: testNow, toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  vi.mocked(openPage).mockReset().mockResolvedValue(openedScreen)
  vi.mocked(pageStack).mockReturnValue([])
  for (const family of [servers.main, servers.newApi, servers.shop, servers.store])
    family.on(echo, ({ number }) => number)
  servers.signIn('counselor')
})

function letTokenExpire() {
  storage.setToken(
    signToken(
      { ...(storage.getTokenInfo(storage.getToken()) as object), accessExpire: '2024-03-05 09:59:59' },
      testNow,
    ),
  )
}

/** Waits for a call while the clock runs fast, yet slowly enough that no request times out. */
async function outcome(call: Promise<unknown>): Promise<unknown> {
  let ending: object | undefined
  void call.then(
    (result) => {
      ending = { result }
    },
    (rejection: unknown) => {
      ending = { rejection }
    },
  )
  while (!ending) {
    await new Promise(setImmediate)
    await vi.advanceTimersByTimeAsync(20)
  }
  return ending
}

it('carries a burst of all families over an expired token', async () => {
  letTokenExpire()
  const methods = [request.post, request.postNew, request.postShop, request.postStore]
  const numbers = Array.from({ length: 100 }, (_, index) => index)
  const burst = numbers.map((number) => (methods[number % 4] ?? request.post)(echo, { number }))

  expect(await outcome(Promise.all(burst))).toEqual({ result: numbers })
  expect([servers.sentTo(appEndpoints.RefreshToken).length, servers.sentTo(echo).length]).toEqual([1, 100])
})

it('survives three failures of the refresh, not four', async () => {
  letTokenExpire()
  servers.faults.next(appEndpoints.RefreshToken, { offline: true })
  servers.faults.next(appEndpoints.RefreshToken, { status: 502 })
  servers.faults.next(appEndpoints.RefreshToken, { code: 4004 })
  expect(await outcome(request.postNew(echo, { number: 5 }))).toEqual({ result: 5 })

  letTokenExpire()
  servers.faults.next(appEndpoints.RefreshToken, { body: '<html>Wi-Fi</html>', times: 4 })
  expect(await outcome(request.postNew(echo, { number: 6 }))).toMatchObject({
    rejection: { kind: 'unsent', message: '验证失败,请重新打开APP' },
  })
  expect(servers.sentTo(echo)).toEqual([{ number: 5 }])
})

it.each([
  ['the token has run out on the server alone', 4004, 'post', 'LoginSuccess', 5],
  ['no phone is bound', 4000, 'post', 'BindPhoneSuccess', 4],
  ['the shop has ended the login', 20001, 'postShop', 'LoginSuccess', 5],
] as const)('sends again when %s, and ends when the server repeats itself', async (_, code, method, event, times) => {
  const post = request[method] as typeof request.post<typeof echo>
  const token = storage.getToken()
  vi.mocked(openPage).mockImplementation(async () => {
    storage.setToken(token)
    events.emit(event, {})
    return openedScreen
  })
  servers.faults.next(echo, { code })
  expect(await outcome(post(echo, { number: 7 }))).toEqual({ result: 7 })

  servers.faults.next(echo, { code, times: Infinity })
  expect(await outcome(post(echo, { number: 8 }))).toHaveProperty('rejection')
  expect(servers.sentTo(echo)).toHaveLength(times)
  await vi.runAllTimersAsync() // the guest's token comes in the background
})

it('tells a lost answer from a saved entry', async () => {
  servers.faults.next(echo, { answerLost: true })
  expect(await outcome(request.postNew(echo, { number: 9 }))).toMatchObject({ rejection: { kind: 'unanswered' } })
  expect(servers.sentTo(echo)).toHaveLength(1)
})

it('puts parameters into the address of a POST', async () => {
  const plan = endpoint.postNew<{ number: number }, void, { bbsid: BbsuserId; day?: number }>('/plan')
  servers.newApi.on(plan, () => undefined)
  await outcome(request.postNew(withQuery(plan, { bbsid: bbsuserId('1&2'), day: undefined }), { number: 3 }))
  expect(servers.requests.at(-1)).toMatchObject({ path: '/plan', query: { bbsid: '1&2' }, payload: { number: 3 } })
})

it('uploads a picture with a fresh token, and says why one was not kept', async () => {
  const photos = endpoint.upload('/photos')
  servers.main.onUpload(photos)
  const pathOf = (text: string) => saveTemporaryFile(new Blob([text], { type: 'image/webp' }))
  letTokenExpire()
  expect(await outcome(request.upload(photos, await pathOf('RIFF0000WEBP')))).toEqual({
    result: expect.stringMatching(/\/local\/files\/uploads\/1\.webp$/),
  })
  expect(await outcome(request.upload(photos, await pathOf('<svg/>')))).toMatchObject({
    rejection: { kind: 'refused', text: '不支持的文件格式', isTold: false },
  })
  servers.faults.next(photos, { answerLost: true })
  expect(await outcome(request.upload(photos, await pathOf('RIFF0000WEBP')))).toMatchObject({
    rejection: { kind: 'unanswered' },
  })
})

it.each([{ code: 4004 }, { status: 401 }])(
  'uploads a picture again when its token is refused by %j',
  async (refusal) => {
    const photos = endpoint.uploadNew('/photos')
    servers.newApi.onUpload(photos)
    servers.faults.next(photos, refusal)
    const picture = await saveTemporaryFile(new Blob(['RIFF0000WEBP'], { type: 'image/webp' }))
    expect(await outcome(request.uploadNew(photos, picture))).toEqual({ result: expect.stringMatching(/\.webp$/) })
    expect(servers.sentTo(appEndpoints.RefreshToken)).toHaveLength(1)
  },
)
