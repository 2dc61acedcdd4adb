/*
 * Sends requests to a local server that answers with a JSON description of what reached it, so a
 * test can compare method, address, headers and body from the far side. A stubbed global
 * `Capacitor` makes the code take the path of a native shell, where a POST of `sendHttp` goes
 * through `nativePromise` and a GET still through `fetch`. Timeouts, aborts and broken connections
 * come from a route without an answer, fake timers or a rejecting `fetch`. Stubs have to be taken
 * back, as later tests count on a browser.
 */
import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { Line } from '../../testing/shell/line'
import { type Post, post } from '../../testing/shell/post'
import { readFile, saveTemporaryFile } from './files'
import { downloadFile, sendHttp, uploadFile } from './http'
import { pause } from './pause'

/** Tells what it was sent; "/slow" never answers, "/plain" answers text. */
const server = createServer(async (request, response) => {
  response.setHeader('access-control-allow-origin', '*')
  response.setHeader('access-control-allow-headers', 'content-type, token, authorization')
  // Answers the question that a client under cross-origin rules asks before it sends headers such
  // as `token`; it must not be described like a real request.
  if (request.method === 'OPTIONS') return response.end()
  if (request.url === '/slow') return
  if (request.url === '/plain') return response.writeHead(404).end('not here')
  response.end(JSON.stringify(await describeRequest(request)))
})
const describeRequest = async (request: IncomingMessage) => {
  const { method, url, headers } = request
  return { method, url, type: headers['content-type'], token: headers.token, body: await text(request) }
}

let host: string
beforeAll(async () => {
  // Port 0 lets the system choose a free one, so the address is known only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
// The requests to "/slow" are never answered, so their connections have to be cut.
afterAll(() => server.closeAllConnections())

describe.each(['browser', 'android', 'ios'] as const)('sendHttp on %s', (system) => {
  beforeEach(() => {
    if (system === 'browser') return
    const nativePromise = (_plugin: string, _method: string, request: Post) => post(system, request, new Line())
    vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => system, nativePromise })
    // Vitest runs a function returned from `beforeEach` as the clean-up after the test.
    return () => vi.unstubAllGlobals()
  })

  // In the query an undefined value drops out and a list goes as JSON, so `[1]` arrives as
  // "%5B1%5D". Only the fields named in the third column are compared.
  it.each([
    ['a GET without data', { url: '/a' }, { method: 'GET', url: '/a', body: '' }],
    [
      'GET data as the query',
      { url: '/a?v=1', data: { name: '小 帆&', none: undefined, list: [1] } },
      { method: 'GET', url: '/a?v=1&name=%E5%B0%8F%20%E5%B8%86%26&list=%5B1%5D', body: '' },
    ],
    [
      'a record as JSON',
      { url: '/b', method: 'POST', data: { sugar: 5.6, remark: '饭后😀' }, header: { Token: 'abc' } },
      { method: 'POST', body: '{"sugar":5.6,"remark":"饭后😀"}', type: 'application/json;charset=utf-8', token: 'abc' },
    ],
    [
      'a text as it is',
      { url: '/b', method: 'POST', data: 'a=1', header: { 'Content-Type': 'text/x' } },
      { body: 'a=1', type: 'text/x' },
    ],
  ] as const)('sends %s', async (_, request, received) => {
    // The host is added here because the table is built before `beforeAll` has set it.
    const answer = await sendHttp({ ...request, url: host + request.url })
    expect(answer).toMatchObject({ statusCode: 200, errMsg: 'request:ok', data: received })
  })

  it.each(['GET', 'POST'] as const)('resolves a %s with any status and leaves text as text', async (method) => {
    // "not here" is no JSON, so parsing fails and the text itself becomes `data`.
    expect(await sendHttp({ url: `${host}/plain`, method })).toMatchObject({
      statusCode: 404,
      data: 'not here',
      errMsg: 'request:fail status 404',
    })
  })
})

describe('sendHttp', () => {
  it('escapes an address, as the shell of an older iPhone needs it', async () => {
    const sending = vi.spyOn(globalThis, 'fetch')
    await sendHttp({ url: `${host}/隐私 政策.html` })
    expect(sending.mock.lastCall?.[0]).toBe(`${host}/%E9%9A%90%E7%A7%81%20%E6%94%BF%E7%AD%96.html`)
  })

  it('rejects with the reason alone when no answer comes', async () => {
    const header = { Token: 'secret' }
    const aborting = new AbortController()
    // Started before `fetch` is mocked below, so this call does not use up the single rejection
    // meant for "/a".
    const aborted = sendHttp({ url: `${host}/slow`, header, signal: aborting.signal })
    aborting.abort()
    // The error's text holds the token on purpose: the failure that comes out must say only
    // "network error".
    vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('invalid header value: secret'))
    // In order: a broken connection, a limit of 30 ms, an abort while waiting, and a signal
    // already aborted, which rejects before anything is sent.
    const failures = await Promise.allSettled([
      sendHttp({ url: `${host}/a`, header }),
      sendHttp({ url: `${host}/slow`, header, timeout: 30 }),
      aborted,
      sendHttp({ url: `${host}/slow`, header, signal: aborting.signal }),
    ])
    // `message` is not enumerable, so the JSON shows `errMsg` and `name` alone. A call that
    // resolved would show up as "false".
    expect(failures.map((failure) => JSON.stringify('reason' in failure && failure.reason))).toEqual([
      '{"errMsg":"request:fail network error","name":"HttpFailure"}',
      '{"errMsg":"request:fail timeout","name":"HttpFailure"}',
      '{"errMsg":"request:fail abort","name":"HttpFailure"}',
      '{"errMsg":"request:fail abort","name":"HttpFailure"}',
    ])
  })
})

it.each([
  ['android', { connectTimeout: 20_000, readTimeout: 60_000 }],
  ['ios', { readTimeout: 60_000 }],
])(
  'has a post on %s end by the limits of the shell, which would send it after it was given up',
  async (system, limits) => {
    const answer = { status: 200, headers: { 'Content-Type': 'application/json' }, data: { code: 200 } }
    // The answer takes 90 s, longer than the caller's 60 s. `sendHttp` must still wait for it,
    // since for a shell's post its own timer runs by `longestShellPost` and the caller's limit
    // goes to the shell as `readTimeout`.
    const nativePromise = vi.fn(() => pause(90_000).then(() => answer))
    vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => system, nativePromise })
    // Has to come before the call, so that its timers are fake ones.
    vi.useFakeTimers()
    const sending = sendHttp({ url: `${host}/b`, method: 'POST', data: { sugar: 5.6 }, timeout: 60_000 })
    await vi.advanceTimersByTimeAsync(90_000)
    vi.useRealTimers()
    vi.unstubAllGlobals()
    expect(await sending).toMatchObject({ statusCode: 200, data: { code: 200 } })
    const headers = { 'content-type': 'application/json;charset=utf-8' }
    const request = { url: `${host}/b`, method: 'POST', headers, data: '{"sugar":5.6}', ...limits }
    // Exactly one call: the post must not be sent a second time. Its body has already been turned
    // into JSON text, and the content type was added because the caller gave none.
    expect(nativePromise).toHaveBeenCalledExactlyOnceWith('CapacitorHttp', 'request', request)
  },
)

it('uploads a file with its fields as a form', async () => {
  const filePath = await saveTemporaryFile(new Blob(['pixels'], { type: 'image/png' }), '血糖仪.png')
  // This content type has no boundary, and with it the server could not split the form.
  // `uploadFile` leaves it out, and the type that arrives has one.
  const header = { Authorization: 'Bearer a', 'content-type': 'multipart/form-data' }
  const { data } = await uploadFile({ url: `${host}/upload`, filePath, name: 'file', header, formData: { kind: 2 } })
  expect(data).toMatchObject({ method: 'POST', type: expect.stringContaining('boundary=') })
  expect((data as { body: string }).body).toMatch(
    /name="kind"\s+2\s[^]*name="file"; filename="血糖仪.png"\s+Content-Type: image\/png\s+pixels/,
  )
  const slow = uploadFile({ url: `${host}/slow`, filePath, name: 'file', timeout: 30 })
  await expect(slow).rejects.toThrow('uploadFile:fail timeout')
})

it('names a file without Chinese letters where the shell sends it, which would break the form with them', async () => {
  const filePath = await saveTemporaryFile(new Blob(['pixels']), '上午 1.png')
  // Stubbed only after saving, so the file lies in the browser's map and `readFile` finds it there
  // without a shell's file system.
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => 'android' })
  const { data } = await uploadFile({ url: `${host}/upload`, filePath, name: 'file' })
  vi.unstubAllGlobals()
  // Each of the two Chinese letters becomes "_"; the space is printable ASCII and stays.
  expect((data as { body: string }).body).toContain('filename="__ 1.png"')
})

it('downloads into a temporary file, and into none when the server refuses', async () => {
  const onProgress = vi.fn()
  // The server sends its body in one `end`, so Node adds a content length and the progress can be
  // worked out; the last piece brings it to 100.
  const { statusCode, tempFilePath } = await downloadFile({ url: `${host}/app/new.apk?v=1`, onProgress })
  expect([statusCode, onProgress.mock.lastCall]).toEqual([200, [100]])
  // The name is the last part of the address without its query, so "?v=1" is gone.
  expect(tempFilePath).toMatch(/new\.apk$/)
  expect(await (await readFile(tempFilePath)).text()).toContain('/app/new.apk')
  expect(await downloadFile({ url: `${host}/plain` })).toEqual({ statusCode: 404, tempFilePath: '' })
})
