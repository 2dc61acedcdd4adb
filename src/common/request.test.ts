import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { signToken } from '../../server/core/tokens'
import { testNow } from '../../testing/setup'
import { notices, showLoading } from '@/platform/dialogs'
import { HttpFailure, type HttpRequest, sendHttp } from '@/platform/http'
import { openPage, pageStack } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { providePlugin } from '@/platform/plugins'
import { Endpoint, endpoint, type RequestMethod, withQuery } from './endpoint'
import { events } from './events'
import type { RequestFailure } from './failure'
import { type BbsuserId, bbsuserId, userId } from './ids'
import { submitLog } from './quorvelLog'
import * as request from './request'
import { emptyToken, getItem, isLogin, setItem, setToken, setUserItem } from './storage'

vi.mock('@/platform/http', async (load) => ({ ...(await load<object>()), sendHttp: vi.fn() }))
vi.mock('@/platform/navigation')
const screens = vi.hoisted(() => ({ top: undefined as { user: string } | undefined }))
vi.mock('@/platform/screens', async (load) => ({ ...(await load<object>()), topScreen: () => screens.top }))
const openedScreen = { hooks: { once: () => () => undefined } } as never
vi.mock('@/platform/runtime', () => ({ appVersions: async () => ({ wgtVersion: '3.5.14.1' }) }))
vi.mock('./quorvelLog', () => ({ submitLog: vi.fn(async () => {}) }))

const refreshPath = '/Login/RefreshTk/2.9.3/'
const guidePath = '/DoctorInfo/Consultant/2.9.3/'
const thing = new Endpoint<RequestMethod, object, unknown>('/thing')
type Send = (path: typeof thing, payload: object) => Promise<unknown>

const valid = signToken({ bbsuserid: '7', Sso_id: '' }, testNow)
const renewed = signToken({ bbsuserid: '7', Sso_id: '1', phone: '1' }, testNow)
const expired = signToken({ bbsuserid: '7', accessExpire: '2024-03-05 09:00:00' }, testNow)

/** What the servers answer, by the path's last part; a list is answered one by one, its last element for ever. */
let answers: Record<string, unknown>
const reply = (data: unknown, statusCode = 200) => ({
  statusCode,
  header: {},
  data,
  errMsg: `request:fail status ${statusCode}`,
})

const sent = () => vi.mocked(sendHttp).mock.calls.map(([call]) => call)
const sentTo = (path: string) => sent().filter(({ url }) => url.includes(path))
const logged = () => vi.mocked(submitLog).mock.calls.map(([line]) => line)

/** How a call ends, once every timer has run; a refusal by its answer, another failure by its message. */
function outcome(call: Promise<unknown>): Promise<unknown> {
  return end(settled(call))
}
const settled = (call: Promise<unknown>) =>
  call.then(
    (result) => ({ result }),
    ({ answer, message }: RequestFailure) => ({ rejection: answer ?? message }),
  )
async function end(call: Promise<unknown>): Promise<unknown> {
  await vi.runAllTimersAsync()
  return Promise.race([call, 'still waiting'])
}

beforeEach(() => {
  vi.useFakeTimers({ now: testNow, toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  answers = { [refreshPath]: { code: 200, data: renewed }, [guidePath]: { code: 200, data: [{ userId: 900 }] } }
  vi.mocked(sendHttp)
    .mockReset()
    .mockImplementation(async ({ url }: HttpRequest) => {
      const path = Object.keys(answers).find((key) => url.includes(key)) ?? ''
      const answer = answers[path]
      const next = Array.isArray(answer) ? (answer.length > 1 ? answer.shift() : answer[0]) : answer
      if (next instanceof Error) throw next
      return typeof next === 'object' && next && 'statusCode' in next ? (next as never) : reply(next)
    })
  vi.mocked(openPage).mockReset().mockResolvedValue(openedScreen)
  vi.mocked(pageStack).mockReturnValue([])
  vi.mocked(submitLog).mockClear()
  setToken(valid)
})

it('sends each method to its server with the token of the moment', async () => {
  answers['/thing'] = { code: 0, Status: 0 }
  const payload = { a: 1, b: 'x y', none: undefined }
  setItem('doc_admin_userid', '900')
  for (const name of [
    'get',
    'getNew',
    'getWebSite',
    'getShop',
    'getStore',
    'post',
    'postNew',
    'postShop',
    'postStore',
  ] as const) {
    await (request[name] as Send)(thing, payload)
  }
  const other = { baseUrl: '/v2' }
  await request.get(thing, {}, other)
  await request.post(thing, {}, other)
  await request.postToken(thing, {})

  expect(sent().map(({ method, url, data }) => [method, url, data])).toEqual([
    ['GET', '/local/appzeph/api/thing?a=1&b=x%20y', {}],
    ['GET', '/local/api/api/thing?a=1&b=x%20y', {}],
    ['GET', '/local/ZEPH/api/thing?a=1&b=x%20y', {}],
    ['GET', '/local/shop/api/thing', { a: 1, b: 'x y' }],
    ['GET', '/local/store/api/thing', { a: 1, b: 'x y' }],
    ['POST', '/local/appzeph/api/thing', '{"a":1,"b":"x y"}'],
    ['POST', '/local/api/api/thing', '{"a":1,"b":"x y"}'],
    ['POST', '/local/shop/api/thing', '{"a":1,"b":"x y"}'],
    ['POST', '/local/store/api/thing', '{"a":1,"b":"x y"}'],
    ['GET', '/v2/thing', {}],
    ['POST', '/v2/thing', '{}'],
    ['POST', '/local/appzeph/api/thing', '{}'],
  ])
  const header = { 'content-type': 'application/json;charset=utf-8', Token: valid, Authorization: `Bearer ${valid}` }
  for (const call of sent()) {
    expect(call).toMatchObject({ timeout: 60_000 })
    expect(call.header).toEqual(call.url.includes('/store/') ? { ...header, adminUserId: '900' } : header)
  }
})

it('takes the types of payload and answer from the endpoint', async () => {
  answers = { '/count': { code: 200, data: 3 }, '/add': { code: 200 } }
  const add = endpoint.post<{ sugar: number }>('/add')
  const count: number = await request.get(endpoint.get<void, number>('/count', Number))
  // @ts-expect-error a reading is a number
  await request.post(add, { sugar: '5.6' })
  // @ts-expect-error the payload is missing
  await request.post(add)
  // @ts-expect-error another server answers it
  await request.postNew(add, { sugar: 5.6 })
  const addFor = endpoint.post<{ sugar: number }, void, { bbsid: BbsuserId }>('/add')
  await request.post(withQuery(addFor, { bbsid: bbsuserId(7) }), { sugar: 5.6 })
  // @ts-expect-error a user number is no community id
  await request.post(withQuery(addFor, { bbsid: userId(7) }), { sugar: 5.6 })
  // @ts-expect-error nothing of that name stands in its address
  await request.post(withQuery(addFor, { bbsid: bbsuserId(7), yhbh: userId(7) }), { sugar: 5.6 })
  // @ts-expect-error nobody knows for whom it is
  await request.post(addFor, { sugar: 5.6 })
  // @ts-expect-error its address takes nothing
  await request.post(withQuery(add, { bbsid: bbsuserId(7) }), { sugar: 5.6 })
  expect(count).toBe(3)
})

it('asks for a shop file under a new address each time', async () => {
  answers['/thing'] = { Status: '0', Result: [] }
  await Promise.all([request.getShopJson(thing, {}), request.getShopJson(thing, {})])
  const urls = sent().map(({ url }) => url)
  expect(new Set(urls).size).toBe(2)
  for (const url of urls) expect(url).toMatch(/^\/local\/shop\/thing\?v=0?\.?\d/)
})

const refusedMain = { code: 500, msg: '失败', tips: '请重试' }
it.each([
  ['get', { code: 200, data: 'd' }, { result: 'd' }, undefined],
  ['get', { code: '200', data: null }, { result: null }, undefined],
  ['get', { code: 0, data: 'd' }, { result: 'd' }, undefined],
  ['get', '{"code":200,"data":"d"}', { result: 'd' }, undefined],
  ['post', String.raw`{\"code\":200,\"data\":\"d\"}`, { result: 'd' }, undefined], // as Android's shell hands it on
  ['get', { privacyVersion: 3 }, { result: { privacyVersion: 3 } }, undefined],
  ['get', [1, 2], { result: [1, 2] }, undefined],
  ['get', refusedMain, { rejection: refusedMain }, '请重试'],
  ['get', { code: '0', msg: '失败' }, { rejection: { code: '0', msg: '失败' } }, '失败'],
  ['getShop', { Status: '0', Result: 'r' }, { result: 'r' }, undefined],
  ['getShop', { Status: 5, Msg: '无货' }, { rejection: { Status: 5, Msg: '无货' } }, undefined],
  ['getStore', { Status: 5 }, { rejection: { Status: 5 } }, undefined],
  ['getStore', { Result: 'r' }, { rejection: { Result: 'r' } }, undefined],
] as const)('%s understands %j', async (name, answer, expected, shown) => {
  answers['/thing'] = [answer]
  if (Array.isArray(answer)) answers['/thing'] = reply(answer)
  notices.toast = undefined
  const call = settled((request[name] as Send)(thing, {}))
  await vi.advanceTimersByTimeAsync(0)
  expect(notices.toast).toBe(shown)
  expect(await end(call)).toEqual(expected)
  expect(logged()).toHaveLength('rejection' in expected ? 1 : 0)
  expect(openPage).not.toHaveBeenCalled()
})

it.each([
  ['HTTP 500 with an answer', reply({ code: 200, data: 'd' }, 500), 'request:fail status 500'],
  ['no answer', new HttpFailure('request:fail timeout'), 'request:fail timeout'],
  ['a web page', '<html>Welcome to our Wi-Fi</html>', 'request:fail unreadable answer'],
  ['an empty body', '', 'request:fail unreadable answer'],
  ['a bare number', 200, 'request:fail unreadable answer'],
  ['null', null, 'request:fail unreadable answer'],
])('reports %s as a failure in every family', async (_, answer, rejection) => {
  answers['/thing'] = answer
  notices.toast = undefined
  for (const name of ['postNew', 'postShop', 'postStore'] as const) {
    const call = (request[name] as Send)(thing, {}).catch(({ kind, message }: RequestFailure) => [kind, message])
    expect(await end(call)).toEqual(['unanswered', rejection]) // it may have been done
  }
  expect(logged().map((line) => /【.+】/.exec(String(line))?.[0])).toEqual([
    '【网络请求-quorvel】',
    '【网络请求-shop】',
    '【网络请求-store】',
  ])
})

it('reads an answer as the endpoint does that was called, whoever else has its path', async () => {
  answers['/profile'] = { code: 200, data: { name: '许静', introduce: '营养师' } }
  const whole = endpoint.getNew<void, object>('/profile', (answer) => answer as object)
  const name = endpoint.getNew<void, string>('/profile', (answer) => (answer as { name: string }).name)
  expect([await request.getNew(whole), await request.getNew(name)]).toEqual([
    { name: '许静', introduce: '营养师' },
    '许静',
  ])
})

it('counts an answer that is not what the endpoint promises as none', async () => {
  const list = endpoint.getNew<void, string[]>('/list', () => {
    throw new Error('no list')
  })
  answers['/list'] = { code: 200, data: 'text' }
  await expect(request.getNew(list)).rejects.toMatchObject({ name: 'RequestFailure', kind: 'unanswered' })
})

it('shows the network text once for each failed request', async () => {
  answers['/thing'] = reply('', 502)
  await Promise.allSettled([request.get(thing, {}), request.getShop(thing, {})])
  expect(notices.toast).toBe('网络连接不稳定，请检查您的网络设置')
  notices.toast = undefined
  await vi.advanceTimersByTimeAsync(1_500)
  expect(notices.toast).toBe('网络连接不稳定，请检查您的网络设置')
})

it('leaves the user alone when a quiet request fails', async () => {
  notices.toast = undefined
  for (const answer of [reply('', 502), { code: 500, tips: '今天已经记过' }, { code: 4000, tips: '请绑定' }]) {
    answers['/thing'] = answer
    await expect(request.postNew(thing, {}, { quiet: true })).rejects.toMatchObject({ isTold: false })
  }
  answers['/thing'] = { Status: 20001, Msg: '请登录' }
  const failure = request.postShop(thing, {}, { quiet: true }).catch((reason: unknown) => reason)
  await vi.runAllTimersAsync()
  expect(await failure).toMatchObject({ isTold: false })
  expect([notices.toast, vi.mocked(openPage).mock.calls]).toEqual([undefined, []])
})

it('sends what the payload held at the call, again after a refresh', async () => {
  setToken(expired)
  answers['/thing'] = [{ code: 4004 }, { code: 200 }]
  const entry = { sugar: 5.6, slots: [{ name: '早餐前' }] }
  const call = request.postNew(thing, entry)
  entry.sugar = 11
  entry.slots.length = 0
  await outcome(call)
  expect(sentTo('/thing').map(({ data }) => data)).toEqual(Array(2).fill('{"sugar":5.6,"slots":[{"name":"早餐前"}]}'))
})

it('serves a burst on an expired token with one refresh', async () => {
  setToken(expired)
  vi.mocked(sendHttp).mockImplementation(async ({ url, data, header }: HttpRequest) => {
    if (url.endsWith(refreshPath)) return reply({ code: 200, data: renewed })
    if (url.endsWith(guidePath)) return reply({ code: 200, data: [{ userId: 900 }] })
    // Later requests are answered first.
    const { number } = typeof data === 'string' ? JSON.parse(data) : (data as never)
    await pause(1_000 - number)
    const isRight = header?.Token === renewed && header.adminUserId === (url.includes('/store/') ? '900' : undefined)
    return reply({ code: 200, Status: 0, data: isRight && number, Result: isRight && number })
  })
  const methods = [request.post, request.postNew, request.postShop, request.postStore]
  const numbers = Array.from({ length: 100 }, (_, index) => index)
  const burst = () => Promise.all(numbers.map((number) => (methods[number % 4] ?? request.post)(thing, { number })))

  expect(await outcome(burst())).toEqual({ result: numbers })
  expect([sentTo(refreshPath).length, sentTo(guidePath).length, sentTo('/thing').length]).toEqual([1, 1, 100])
  expect(sentTo('/api/api/thing').map(({ data }) => JSON.parse(String(data)).number)).toEqual(
    numbers.filter((number) => number % 4 === 1),
  )

  expect(await outcome(burst())).toEqual({ result: numbers })
  expect([sentTo(refreshPath).length, sentTo('/thing').length]).toEqual([1, 200])
})

it.each([
  ['that has run out by the clock of the phone, which is ahead', { accessExpire: '2024-03-05 09:30:00' }],
  ['that names no end', { accessExpire: '' }],
])('does not fetch a token before each request after one %s', async (_, end) => {
  vi.useFakeTimers({ now: testNow, toFake: ['Date', 'setTimeout', 'clearTimeout', 'performance'] })
  setToken(expired)
  answers = {
    '/thing': { code: 200, data: 'd' },
    [refreshPath]: { code: 200, data: signToken({ bbsuserid: '7', ...end }, testNow) },
  }
  for (let times = 0; times < 3; times++) await outcome(request.get(thing, {}))
  expect(sentTo(refreshPath)).toHaveLength(1)
  vi.advanceTimersByTime(3_600_000)
  await outcome(request.get(thing, {}))
  expect([sentTo(refreshPath).length, sentTo('/thing').length]).toEqual([2, 4])
})

it('rejects all that waited for a refresh that failed, and starts anew with the next request', async () => {
  setToken(expired)
  answers[refreshPath] = { code: 500, tips: '稍后再试' }
  answers['/thing'] = { code: 200, data: 'd' }
  const waiting = [request.get, request.postNew, request.getWebSite, request.getShop, request.postStore].map((send) =>
    send(thing, {}),
  )
  expect(await outcome(Promise.allSettled(waiting))).toEqual({
    result: waiting.map(() => ({
      status: 'rejected',
      reason: expect.objectContaining({ kind: 'unsent', isTold: true }),
    })),
  })
  expect([sentTo(refreshPath).length, sentTo('/thing').length]).toEqual([4, 0])

  answers[refreshPath] = { code: 200, data: renewed }
  expect(await outcome(request.get(thing, {}))).toEqual({ result: 'd' })
})

it('refreshes with the guest token for a logged-out phone', async () => {
  setItem('Token', '')
  answers['/thing'] = { code: 200, data: 'd' }
  expect(await outcome(request.get(thing, {}))).toEqual({ result: 'd' })
  expect(sent().map(({ header }) => header?.Token)).toEqual([emptyToken, renewed])
})

it('takes a stored token that cannot be read for none', async () => {
  setItem('Token', 'unreadable')
  answers['/thing'] = { code: 200, data: 'd' }
  expect(await outcome(request.post(thing, {}))).toEqual({ result: 'd' })
  expect(sent().map(({ header }) => header?.Token)).toEqual([emptyToken, renewed])
})

it('fetches a fresh token on code 4004 and passes on the outcome', async () => {
  answers['/thing'] = [
    { code: '4004', tips: '过期' },
    { code: 200, data: 'd' },
  ]
  expect(await outcome(request.get(thing, {}))).toEqual({ result: 'd' })
  expect(sentTo('/thing').map(({ header }) => header?.Token)).toEqual([valid, renewed])
  expect(logged()).toEqual([])
})

it.each([
  ['refuses to renew the token', { code: 4004, tips: '过期' }],
  ['does not take the token', reply({}, 401)],
  ['names nobody for the token', { code: 200, data: signToken({ bbsuserid: '0' }, testNow) }],
])('asks for a new login when the server %s, and keeps what the user has written', async (_, answer) => {
  setUserItem('draft', '5.6')
  answers = { '/thing': { code: 4004 }, [refreshPath]: answer }
  const call = settled(request.get(thing, {}))
  await vi.advanceTimersByTimeAsync(2_000)
  expect(openPage).toHaveBeenCalledExactlyOnceWith('/pages/login/login/login')
  expect([notices.toast, isLogin(), getItem('draft')]).toEqual(['登录失效,请重新登录', false, '5.6'])
  events.emit('LoginCancel', {})
  expect(await end(call)).toEqual({ rejection: '验证失败,请重新打开APP' })
  expect(getItem('draft')).toBe('5.6')
})

it('sends again once the user has bound a phone on code 4000', async () => {
  answers['/thing'] = [{ code: 4000, tips: '请绑定' }, { code: 4000 }, { code: 200, data: 'd' }]
  const calls = showLoading('保存中', Promise.all([request.get(thing, {}), request.getNew(thing, {})]))
  await vi.advanceTimersByTimeAsync(0)
  expect([notices.toast, vi.mocked(openPage).mock.calls, notices.loading]).toEqual([
    '未绑定手机号',
    [['/pages/my/setting/bind-phone/bind-phone']],
    undefined,
  ])
  setToken(renewed)
  events.emit('BindPhoneSuccess', {})
  expect(notices.loading).toBe('保存中')
  expect(await outcome(calls)).toEqual({ result: ['d', 'd'] })
  expect(sentTo('/thing').map(({ header }) => header?.Token)).toEqual([valid, valid, renewed, renewed])
  expect(logged()).toHaveLength(2)
})

it('asks for one new login when the shop server refuses several requests, and sends them again', async () => {
  const refusals = [20001, '20001', 20001, 20001].map((Status) => ({ Status }))
  answers['/thing'] = [...refusals, { Status: 0, Result: 'r' }]
  const ofNewLogin = signToken({ bbsuserid: '7', phone: '2' }, testNow)
  const steps: string[] = []
  onTestFinished(providePlugin('Orvo-YouMengPush', { deleteAlias: (alias) => steps.push(JSON.stringify(alias)) }))
  events.once('LoginOut', () => steps.push(`LoginOut ${getItem('Token')}`))
  vi.mocked(openPage).mockImplementation(async (url) => {
    steps.push(url)
    return openedScreen
  })
  const calls = Promise.all([request.getShop(thing, {}), request.postShop(thing, {})])
  await vi.advanceTimersByTimeAsync(600) // a fresh token has not helped
  expect([notices.toast, steps]).toEqual([
    '登录失效,请重新登录',
    ['{"bbsUserId":"7"}', 'LoginOut ', '/pages/login/login/login'],
  ])

  setToken(ofNewLogin)
  events.emit('LoginSuccess', {})
  expect(await outcome(calls)).toEqual({ result: ['r', 'r'] })
  const tokens = [valid, valid, renewed, renewed, ofNewLogin, ofNewLogin]
  expect(sentTo('/thing').map(({ header }) => header?.Token)).toEqual(tokens)
  expect(sentTo(refreshPath)).toHaveLength(2)
  expect(logged()).toHaveLength(2)
})

it.each(['postShop', 'postStore'] as const)(
  '%s takes a token that has run out on the server alone for no ended login',
  async (name) => {
    answers['/thing'] = [{ Status: 20001 }, { Status: 0, Result: 'r' }]
    expect(await outcome((request[name] as Send)(thing, {}))).toEqual({ result: 'r' })
    expect([vi.mocked(openPage).mock.calls, isLogin()]).toEqual([[], true])
  },
)

it('does not end a new login for a late refusal of an older request', async () => {
  let answerLate = (_: unknown) => {}
  answers['/thing'] = { Status: 0, Result: 'r' }
  vi.mocked(sendHttp).mockReturnValueOnce(
    new Promise((resolve) => {
      answerLate = resolve as never
    }),
  )
  const late = request.getShop(thing, {})
  await new Promise(setImmediate)
  setToken(renewed)
  events.emit('LoginSuccess', {})
  answerLate(reply({ Status: 20001 }))
  expect(await outcome(late)).toEqual({ result: 'r' })
  expect([vi.mocked(openPage).mock.calls.length, getItem('Token')]).toEqual([0, renewed])
})

it('goes on for a user to whom the fresh token gives another id', async () => {
  setToken(signToken({ Sso_id: '1', accessExpire: '2024-03-05 09:00:00' }, testNow))
  answers['/thing'] = { code: 200, data: 'd' }
  expect(await outcome(request.postNew(thing, {}))).toEqual({ result: 'd' }) // `renewed` has a community id first
})

describe('when another user has logged in meanwhile', () => {
  const next = signToken({ bbsuserid: '8' }, testNow)

  it.each([
    ['waited for a fresh token', expired, { code: 200 }, 'The user has changed'],
    ['was refused for its old token', valid, { code: 4004 }, 'The user has changed'],
  ])('sends no reading of the last one that %s', async (_, token, answer, rejection) => {
    setToken(token)
    answers = { '/thing': answer, [refreshPath]: { code: 200, data: next } }
    const call = settled(request.postNew(thing, { sugar: 5.6 }))
    await vi.advanceTimersByTimeAsync(10)
    setToken(next)
    expect(await end(call)).toEqual({ rejection })
    expect(sentTo('/thing').filter(({ header }) => header?.Token !== valid)).toEqual([])
  })

  const guest = signToken({ bbsuserid: '' }, testNow)
  it.each([
    ['nothing that the last one has ordered', valid, 'bbs 7', { rejection: 'The user has changed' }],
    ['nothing that the last one ordered once logged out', guest, 'bbs 7', { rejection: 'The user has changed' }],
    ['what a guest has asked for', guest, '', { result: 'r' }],
  ])('sends %s', async (_, token, screenUser, expected) => {
    setToken(token)
    screens.top = { user: screenUser }
    onTestFinished(() => {
      screens.top = undefined
    })
    answers = { '/thing': [{ Status: 20001 }, { Status: 0, Result: 'r' }], [refreshPath]: { code: 200, data: next } }
    const call = settled(request.postShop(thing, {}))
    await vi.advanceTimersByTimeAsync(10)
    setToken(next)
    events.emit('LoginSuccess', {})
    expect(await end(call)).toEqual(expected)
  })

  it.each([
    ['get', { code: 500, tips: '您的地址不能配送' }],
    ['getShop', { Status: 500, Msg: '您的地址不能配送' }],
  ] as const)('does not tell them what the last one was refused (%s)', async (name, refusal) => {
    vi.mocked(sendHttp).mockImplementation(async () => {
      setToken(next)
      return reply(refusal)
    })
    expect(await outcome((request[name] as Send)(thing, {}))).toEqual({ rejection: 'The user has changed' })
    expect(notices.toast).toBeUndefined()
  })
})

it.each([
  ['get', { code: 4000 }, 'BindPhoneCancel', 1],
  ['getShop', { Status: 20001 }, 'LoginCancel', 2],
  ['getStore', { Status: 20001 }, 'LoginCancel', 2],
] as const)('%s rejects with the answer when the user backs out', async (name, answer, cancel, times) => {
  answers['/thing'] = answer
  const call = settled((request[name] as Send)(thing, {}))
  await vi.advanceTimersByTimeAsync(600)
  events.emit(cancel, {})
  expect(await end(call)).toEqual({ rejection: answer })
  expect(sentTo('/thing')).toHaveLength(times)
})

it.each([
  ['get', { code: 4004, tips: '过期' }, 3],
  ['get', { code: 4000 }, 2],
  ['getShop', { Status: 20001 }, 3],
] as const)('%s ends when the server answers %j for ever', async (name, answer, times) => {
  answers['/thing'] = answer
  vi.mocked(openPage).mockImplementation(async () => {
    setToken(renewed)
    events.emit('BindPhoneSuccess', {})
    events.emit('LoginSuccess', {})
    return openedScreen
  })
  expect(await outcome((request[name] as Send)(thing, {}))).toEqual({ rejection: answer })
  expect(sentTo('/thing')).toHaveLength(times)
})

it('looks up the admin user id for the store when none is kept', async () => {
  answers['/thing'] = { Status: 0, Result: 'r' }
  answers[guidePath] = { code: 200, data: [] }
  const missing = '没有获取到咨询师信息'
  const call = settled(request.getStore(thing, {}))
  await vi.advanceTimersByTimeAsync(0)
  expect(notices.toast).toBe(`"${missing}"`)
  expect(await end(call)).toEqual({ rejection: missing })
  setToken(expired)
  expect(await outcome(request.getStore(thing, {}))).toEqual({ rejection: '验证失败,请重新尝试' })

  answers[guidePath] = { code: 200, data: [{ userId: 900 }] }
  expect(await outcome(request.getStore(thing, {}))).toEqual({ result: 'r' })
  expect(await outcome(request.getStore(thing, {}))).toEqual({ result: 'r' })
  expect([sentTo(guidePath).length, getItem('doc_admin_userid')]).toEqual([3, '900'])
})

it('keeps no admin user id of a user who has left meanwhile', async () => {
  vi.mocked(sendHttp).mockImplementation(async () => {
    setToken(signToken({ bbsuserid: '8' }, testNow))
    return reply({ code: 200, data: [{ userId: 900 }] })
  })
  expect(await outcome(request.postStore(thing, {}))).toHaveProperty('rejection')
  expect([getItem('doc_admin_userid'), sentTo('/thing')]).toEqual(['', []])
})

it('writes neither the number of an identity card nor the name on it into the log line', async () => {
  answers['/thing'] = reply({ code: 500 }, 500)
  await outcome(request.postNew(thing, { name: '陈建国', idcard: '440106196104120011' }))
  expect(logged()).toHaveLength(1)
  expect(logged().join()).not.toMatch(/陈建国|4401/)
})

it('shortens a picture in the log line', async () => {
  answers['/thing'] = reply({ code: 500 }, 500)
  await outcome(request.postNew(thing, { picCode: 'A'.repeat(1_000_000) }))
  expect(String(logged()[0]).length).toBeLessThan(2_000)
})

it('writes no password, code or token into the log line, at any depth', async () => {
  answers['/thing'] = { code: 500, msg: '失败', data: { registerToken: 's3cret' } }
  const secrets = {
    pwd: 's3cret',
    user: { PwdConfirm: 's3cret', tries: [{ SmsCode: 's3cret', old: 's3cret' }] },
    code: 's3cret',
  }
  await outcome(request.post(thing, { ...secrets, mobile: '13812345678' }))
  await outcome(request.get(thing, { phoneCode: 's3cret', page: 1 }))
  answers['/thing'] = { ...reply({ code: 500 }, 500), header: { token: 's3cret' } }
  await outcome(request.postShop(thing, secrets))

  expect(logged()).toEqual([
    '【网络请求-quorvel】/local/appzeph/api/thing  {"user":{"tries":[{}]},"mobile":"13812345678"}  {"code":500,"msg":"失败","data":{}}',
    '【网络请求-quorvel】/local/appzeph/api/thing?phoneCode=&page=1  {}  {"code":500,"msg":"失败","data":{}}',
    '【网络请求-shop】/local/shop/api/thing  {"user":{"tries":[{}]}}  '
      + '{"statusCode":500,"header":{},"data":{"code":500},"errMsg":"request:fail status 500"}',
  ])
})
