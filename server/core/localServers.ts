import { Hono } from 'hono'
import { bbsuserId } from '@/common/ids'
import { answer } from './answer'
import { type Call, type EndpointOrPath, pathOf, queryOf, readPayload } from './calls'
import { families, familyAt } from './families'
import { Family, Routes } from './family'
import { Faults, spoiltAnswer } from './faults'
import { FileStore, withOrigin } from './fileStore'
import { contributions, useEach } from './subjects'
import { claimsOf, isExpired, readToken, signToken } from './tokens'
import type { User } from '../world/users'
import { World, type WorldOptions } from '../world/world'

/**
 * The company's servers in one process, with sample data in memory. Each subject registers its answers here: on a family, by
 * the app's own endpoint tables; anything else on `app`, under /local/.
 */
export interface LocalServers {
  main: Family<'get', 'post', 'upload'>
  newApi: Family<'getNew', 'postNew', 'uploadNew'>
  website: Family<'getWebSite'>
  shop: Family<'getShop', 'postShop'>
  shopFiles: Family<'getShopJson'>
  store: Family<'getStore', 'postStore'>
  /** Plain HTTP services; `context.env` is the `Call`, whose payload has been read. */
  app: Hono<{ Bindings: Call }>
  world: World
  files: FileStore
  /** Makes requests fail: `faults.next('/Login/RefreshTk', { status: 500, times: 3 })`. */
  faults: Faults
  /** The latest thousand calls, oldest first. */
  requests: Call[]
  /** What was sent to one endpoint, oldest first, failed calls included. */
  sentTo(endpoint: EndpointOrPath): unknown[]
  /** Answers like the network: rejects when the connection fails, else resolves with any status. */
  fetch(request: Request): Promise<Response>
  /** A token with the user's present state; without a user, that of a guest. */
  issueToken(user?: User): string
  /** The user of a valid token that has not expired. */
  userOf(token: string): User | undefined
}

const requestsKept = 1000

/**
 * The answers of all subjects. Every `answers.ts` in a folder of `server/`, and every file there whose name ends in
 * `Answers.ts`, exports one function that registers its part.
 */
const subjects = await contributions(
  import.meta.glob<(servers: LocalServers) => void>(['../*/answers.ts', '../*/*Answers.ts'], { import: 'default' }),
)

/** Creates an independent set of servers that needs no port. It is cheap enough for every single test. */
export function createLocalServers(options: WorldOptions = {}): LocalServers {
  const world = new World(options)
  const files = new FileStore()
  const faults = new Faults()
  const requests: Call[] = []
  const routes = new Routes()
  const app: LocalServers['app'] = new Hono()

  const servers: LocalServers = {
    main: new Family(families.main, routes, files),
    newApi: new Family(families.newApi, routes, files),
    website: new Family(families.website, routes, files),
    shop: new Family(families.shop, routes, files),
    shopFiles: new Family(families.shopFiles, routes, files),
    store: new Family(families.store, routes, files),
    app,
    world,
    files,
    faults,
    requests,
    fetch,
    sentTo: (endpoint) => requests.filter(({ path }) => path === pathOf(endpoint)).map((call) => call.payload),
    issueToken: (user) => signToken(claimsOf(user, world), world.now()),
    userOf(token) {
      const claims = readToken(token)
      return claims && !isExpired(claims, world.now()) ? world.users.get(bbsuserId(claims.bbsuserid ?? '')) : undefined
    },
  }
  useEach(subjects, (register, path) => {
    routes.file = path
    register(servers)
  })
  routes.file = undefined
  app.all('*', async (context) => {
    const {
      env: call,
      req: { path, url },
    } = context
    const { status, body } = await answer(call, routes.get(path), world)
    return context.body(withOrigin(JSON.stringify(body), url), status, {
      'Content-Type': 'application/json; charset=utf-8',
    })
  })

  async function fetch(request: Request): Promise<Response> {
    const address = new URL(request.url).pathname
    const { name, base, envelope } = routes.get(address)?.family ?? familyAt(address)
    const { method, headers } = request
    const call: Call = {
      family: name,
      path: address.slice(base.length),
      method,
      headers,
      query: queryOf(request),
      payload: await readPayload(request),
      claims: readToken(headers.get('Authorization')?.replace(/^Bearer /, '') ?? ''),
    }
    requests.push(call)
    if (requests.length > requestsKept) requests.shift()

    const fault = (name !== 'control' && faults.take(call.path)) || {}
    if (fault.delayMs) await new Promise((resolve) => setTimeout(resolve, fault.delayMs))
    if (fault.offline) throw new TypeError('Failed to fetch')
    const response = spoiltAnswer(fault, envelope) ?? (await app.fetch(request, call))
    if (fault.answerLost) throw new TypeError('Failed to fetch')
    call.status = response.status
    return response
  }

  return servers
}
