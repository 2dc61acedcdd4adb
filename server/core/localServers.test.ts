import { describe, expect, it } from 'vitest'
import { recordOf, textOf } from '@/api/answers'
import { loginEndpoints } from '@/api/login'
import { appEndpoints } from '@/common/appEndpoints'
import { Endpoint, endpoint, type RequestMethod } from '@/common/endpoint'
import { generateSignInfo } from '@/common/generateSignInfo'
import type { Fault } from './faults'
import { type EndpointOrPath, pathOf } from './calls'
import { createLocalServers, type LocalServers } from './localServers'
import { md5 } from './md5'
import { refuse } from './refuse'
import { claimsOf, readToken, signToken, type TokenClaims } from './tokens'
import { sampleAccounts, sampleCode, samplePassword } from '../world/sampleAccounts'

const env = import.meta.env
const origin = 'http://192.168.1.5:5173'
const note = new Endpoint<RequestMethod, { text: string }, { id: number }>('/Note/add')

interface Sent {
  token?: string
  body?: unknown
  header?: Record<string, string>
}

function send(servers: LocalServers, address: string, given: Sent = {}): Promise<Response> {
  const { token = '', body, header = { Token: token } } = given
  return servers.fetch(
    new Request(origin + address, {
      method: body === undefined ? 'GET' : 'POST',
      headers: { Authorization: `Bearer ${token}`, ...header },
      body: body instanceof FormData ? body : JSON.stringify(body),
    }),
  )
}

/** What the main server answers. */
async function post(
  servers: LocalServers,
  path: EndpointOrPath,
  body: unknown,
  token: string,
): Promise<Record<string, unknown>> {
  return (await (await send(servers, env.VITE_QUORVEL_API_URL + pathOf(path), { token, body })).json()) as Record<
    string,
    unknown
  >
}

describe('server families', () => {
  it.each([
    ['main', env.VITE_QUORVEL_API_URL, { code: 200, data: { id: 7 } }, { code: 500, tips: '不行', msg: '不行' }],
    ['newApi', env.VITE_QUORVEL_API_URL_NEW, { code: 0, data: { id: 7 } }, { code: 500, tips: '不行' }],
    ['website', env.VITE_WEBSITE_URL, { code: 200, data: { id: 7 } }, { code: 500, tips: '不行' }],
    ['shop', env.VITE_SHOP_API_URL, { Status: 0, Result: { id: 7 } }, { Status: 500, Msg: '不行' }],
    ['shopFiles', env.VITE_SHOP_BASE_URL, { Status: 0, Result: { id: 7 } }, { Status: 500, Msg: '不行' }],
    ['store', env.VITE_STORE_URL, { Status: 0, Result: { id: 7 } }, { Status: 500, Msg: '不行' }],
  ] as const)('%s answers in its own envelope at its configured address', async (name, base, success, refusal) => {
    const servers = createLocalServers()
    const token = servers.issueToken(servers.world.users.sample('patient'))
    servers[name].on(note, ({ text }, user) => (text && user.name === '陈建国' ? { id: 7 } : refuse(500, '不行')))

    const ask = async (text: string) =>
      (await send(servers, base + note, { token, body: { text }, header: { Token: token, adminUserId: '9' } })).json()
    expect(await ask('早餐')).toMatchObject(success)
    expect(await ask('')).toMatchObject(refusal)
    expect(servers.sentTo(note)).toEqual([{ text: '早餐' }, { text: '' }])
    expect(servers.requests[0]).toMatchObject({
      family: name,
      method: 'POST',
      path: '/Note/add',
      status: 200,
      claims: { phone: '13800000002' },
    })
  })

  it('takes only the exact path and method, and GET values as texts', async () => {
    const servers = createLocalServers()
    const token = servers.issueToken(servers.world.users.sample('patient'))
    servers.newApi.onGet(
      endpoint.getNew<{ page: number }, string>('/Note/list', textOf),
      ({ page }) => `${typeof page} ${page}`,
    )
    const ask = (path: string, body?: object) => send(servers, env.VITE_QUORVEL_API_URL_NEW + path, { token, body })
    const statusOf = async (path: string, body?: object) => (await ask(path, body)).status

    expect(await (await ask('/Note/list?page=2')).json()).toMatchObject({ data: 'string 2' })
    expect([await statusOf('/Note/list/'), await statusOf('/note/list')]).toEqual([404, 404])
    expect(await statusOf('/Note/list', {})).toBe(405)
  })

  it('keeps what belongs to one role from the other', async () => {
    const servers = createLocalServers()
    servers.main.patients.on(endpoint.post<void, string>('/patients', textOf), (_, patient) => patient.diabetesType)
    servers.main.counselors.on(endpoint.post<void, string>('/counselors', textOf), (_, counselor) => counselor.position)
    const ask = async (name: 'patient' | 'counselor', path: string) =>
      (await post(servers, path, {}, servers.issueToken(servers.world.users.sample(name)))).data
    expect([await ask('patient', '/patients'), await ask('counselor', '/patients')]).toEqual(['2型', null])
    expect([await ask('patient', '/counselors'), await ask('counselor', '/counselors')]).toEqual([null, '副主任医师'])
  })

  it('lets a subject add to the record of another, for its own kind of caller', async () => {
    const servers = createLocalServers()
    const { newApi } = servers
    const profile = endpoint.getNew<void, { name: string; title?: string; illness?: string }>('/profile', recordOf)
    newApi.counselors.extend(profile, (counselor, { name }) => ({ title: `${name}，${counselor.position}` }))
    newApi.patients.extend(profile, ({ diabetesType }) => ({ illness: diabetesType }))
    newApi.onGet(profile, (_, { name }) => ({ name }))
    const { name, position } = servers.world.users.sample('counselor')
    const token = servers.issueToken(servers.world.users.sample('counselor'))
    const response = await send(servers, `${env.VITE_QUORVEL_API_URL_NEW}/profile`, {
      token,
      header: { Token: token },
    })
    expect(((await response.json()) as { data: object }).data).toEqual({ name, title: `${name}，${position}` })
  })

  it('needs the admin user id on the store server', async () => {
    const servers = createLocalServers()
    servers.store.on(note, () => ({ id: 1 }))
    const token = servers.issueToken(servers.world.users.sample('counselor'))
    const response = await send(servers, env.VITE_STORE_URL + note, { token, body: {} })
    expect(await response.json()).toMatchObject({ Status: 500 })
  })
})

describe('tokens', () => {
  const now = new Date(2024, 2, 5, 10)
  const servers = createLocalServers({ now: () => now })
  const { world, issueToken } = servers
  const patient = claimsOf(world.users.sample('patient'), world)
  const signed = (claims: TokenClaims) => signToken({ ...patient, ...claims }, now)
  const valid = issueToken(world.users.sample('patient'))
  const [head, , signature] = valid.split('.')
  const forgedClaims = { ...patient, accessExpire: '2099-01-01 00:00:00' }
  const forgedPayload = Buffer.from(JSON.stringify(forgedClaims)).toString('base64url')
  servers.main.on(note, () => ({ id: 1 }))
  servers.shop.on(note, () => ({ id: 1 }))
  servers.main.anyone.on(endpoint.post<void, string>('/open', textOf), () => 'open')

  // HTTP 401 turns the caller away for good; with 4004 and 20001 the app gets itself another token.
  it.each([
    ['a valid one', valid, 200, 0],
    ['none', '', 401, 401],
    ['a changed one', `${head}.${forgedPayload}.${signature}`, 401, 401],
    ['an unsigned one', `${head}.${forgedPayload}.`, 401, 401],
    ["a logged-out phone's first", env.VITE_GUEST_TOKEN, 4004, 20001],
    ["a logged-out phone's refreshed", issueToken(), 500, 20001],
    ['one a second too old', signed({ accessExpire: '2024-03-05 09:59:59' }), 4004, 20001],
    ['one a second before its end', signed({ accessExpire: '2024-03-05 10:00:01' }), 200, 0],
    ['one with seconds, too old', signed({ ExpireTime: now.getTime() / 1000 - 1 }), 4004, 20001],
    ['one with seconds, still valid', signed({ ExpireTime: now.getTime() / 1000 + 1 }), 200, 0],
    ['one without an end', signed({ accessExpire: '' }), 4004, 20001],
    ['one of a user whom nobody knows', signToken({ ...patient, bbsuserid: '1' }, now), 4004, 20001],
  ])('%s', async (_, token, mainCode, shopStatus) => {
    const codeOf = async (base: string) => {
      const response = await send(servers, base + note, { token, body: {} })
      const { code, Status } = (await response.json()) as { code?: number; Status?: number }
      return response.status === 200 ? (code ?? Status) : response.status
    }
    expect([await codeOf(env.VITE_QUORVEL_API_URL), await codeOf(env.VITE_SHOP_API_URL)]).toEqual([
      mainCode,
      shopStatus,
    ])
  })

  it('travel in two headers that agree', async () => {
    const address = env.VITE_QUORVEL_API_URL + note
    expect((await send(servers, address, { token: valid, body: {}, header: {} })).status).toBe(401)
    expect((await send(servers, address, { token: valid, body: {}, header: { Token: issueToken() } })).status).toBe(401)
  })

  it('are refreshed from an expired one, and then carry what has changed', async () => {
    const refreshed = async (token: string) =>
      readToken(String((await post(servers, appEndpoints.RefreshToken, {}, token)).data))
    const user = world.users.sample('patientWithoutPhone')
    const expired = signToken({ ...claimsOf(user, world), accessExpire: '2024-01-01 00:00:00' }, now)
    expect(await refreshed(expired)).toMatchObject({
      bbsuserid: String(user.id),
      Sso_id: '',
      accessExpire: '2024-03-05 12:00:00',
    })
    user.phone = '13800000099'
    expect(await refreshed(expired)).toMatchObject({ phone: '13800000099', Sso_id: String(user.ssoId) })

    expect(await refreshed(env.VITE_GUEST_TOKEN)).toMatchObject({
      bbsuserid: '',
      Sso_id: '',
      userid: '',
      docid: '',
      roleid: '3',
    })
    expect(await post(servers, '/open', {}, issueToken())).toMatchObject({ data: 'open' })
  })
})

describe('logging in', () => {
  it('sends a code for a signed number and gives a new number an account', async () => {
    let now = new Date()
    const servers = createLocalServers({ now: () => now })
    const mobile = '13912345678'
    const signInfo = generateSignInfo(mobile)
    const loggedOut = servers.issueToken()
    const askFor = async (number: string) =>
      (await post(servers, loginEndpoints.SendLoginCode, { mobile: number, ...signInfo }, loggedOut)).code
    expect([await askFor(mobile), await askFor('13912345679')]).toEqual([200, 500])

    const login = (code: string) => post(servers, loginEndpoints.SmsLogin, { mobile, code, version: '' }, loggedOut)
    expect(await login('000000')).toMatchObject({ code: 500, tips: '验证码错误' })
    const logInAgain = async () => {
      now = new Date(now.getTime() + 60_000)
      await askFor(mobile)
      return login(sampleCode)
    }
    const [first, second] = [await login(sampleCode), await logInAgain()].map(({ data }) => readToken(String(data)))
    expect(first).toMatchObject({ phone: mobile, roleid: '3', userid: '', docid: '' })
    expect(second?.bbsuserid).toBe(first?.bbsuserid)
  })

  it('sets a new password for a known number with the right code', async () => {
    const servers = createLocalServers()
    const phone = sampleAccounts.patient.login
    const ask = async (endpoint: EndpointOrPath, body: object) =>
      (await post(servers, endpoint, body, servers.issueToken())).code
    const reset = (code: string) => ask(loginEndpoints.UserResetPwd, { phone, code, pwd: md5('new') })
    await ask(loginEndpoints.ResetPwdSmsCode, { phone, code: '' })
    expect([await reset('000000'), await ask(loginEndpoints.Login, { user: phone, pwd: md5('new') })]).toEqual([
      500, 500,
    ])
    expect([await reset(sampleCode), await ask(loginEndpoints.Login, { user: phone, pwd: md5('new') })]).toEqual([
      200, 200,
    ])
    expect(await ask(loginEndpoints.ResetPwdSmsCode, { phone: '13912345678', code: '' })).toBe(500)
  })

  it.each(Object.entries(sampleAccounts))('%s has a password', async (_, { login }) => {
    const servers = createLocalServers()
    const signIn = (pwd: string) =>
      post(servers, loginEndpoints.Login, { user: login, pwd, version: '' }, servers.issueToken())
    expect(servers.userOf(String((await signIn(md5(samplePassword))).data))).toBe(servers.world.users.byLogin(login))
    expect(await signIn(md5('wrong'))).toMatchObject({ code: 500, data: null })
  })
})

describe('ordered failures', () => {
  const refresh = (servers: LocalServers) =>
    send(servers, env.VITE_QUORVEL_API_URL + appEndpoints.RefreshToken, {
      token: env.VITE_GUEST_TOKEN,
      body: { version: '1' },
    })

  it.each<[Fault, number, string | object]>([
    [{ status: 503 }, 503, ''],
    [{ body: 'not json' }, 200, 'not json'],
    [{ code: 4004, tips: '过期' }, 200, { code: 4004, tips: '过期' }],
  ])('%o', async (fault, status, body) => {
    const servers = createLocalServers()
    servers.faults.next('/Login/RefreshTk', { ...fault, times: 2 })
    for (let time = 0; time < 2; time++) {
      const response = await refresh(servers)
      const text = await response.text()
      expect(response.status).toBe(status)
      if (typeof body === 'string') expect(text).toBe(body)
      else expect(JSON.parse(text)).toMatchObject(body)
    }
    expect(await (await refresh(servers)).json()).toMatchObject({ code: 200 })
  })

  it('break the connection before the server acts, or after', async () => {
    const servers = createLocalServers()
    const saved: string[] = []
    servers.main.anyone.on(note, ({ text }) => ({ id: saved.push(text) }))
    const save = (text: string) => post(servers, note, { text }, servers.issueToken())
    servers.faults.next(note, { offline: true })
    servers.faults.next(note, { answerLost: true, delayMs: 5 })
    await expect(save('a')).rejects.toThrow(TypeError)
    await expect(save('b')).rejects.toThrow(TypeError)
    expect(saved).toEqual(['b'])
    expect(await save('c')).toMatchObject({ data: { id: 2 } })
  })

  it('can be ordered by a browser, which they never cut off', async () => {
    const servers = createLocalServers()
    const order = (body: object) => send(servers, '/local/control', { body })
    await order({ scenario: 'offline' })
    await expect(refresh(servers)).rejects.toThrow(TypeError)
    await order({ scenario: 'healthy', faults: [{ path: '/Login', status: 500, times: null }] })
    expect([(await refresh(servers)).status, (await refresh(servers)).status]).toEqual([500, 500])
    expect((await order({ scenario: 'toString' })).status).toBe(400)

    const { token } = (await (await order({ signIn: 'counselor' })).json()) as { token: string }
    expect(servers.userOf(token)?.role).toBe('1')
  })
})
