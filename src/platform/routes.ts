import { decodeText } from './decodeText'
import type { PageRegistry, RouteRecord } from './registry'

export type Query = Readonly<Record<string, string>>
export type FetchRoutes = () => Promise<readonly RouteRecord[]>

/** By their route without the leading "/". */
const records = new Map<string, RouteRecord>()
let registry: PageRegistry
let presentRoute: () => string
let fetchRoutes: FetchRoutes | undefined

/**
 * `present` gives the top screen's route, at whose directory relative addresses start. `pages` may lack some routes;
 * `more` then fetches them.
 */
export function setUpRoutes(pages: PageRegistry, present: () => string, more?: FetchRoutes): void {
  registry = pages
  presentRoute = present
  fetchRoutes = more
  records.clear()
  add(pages.routes)
}

export const pageRegistry = (): PageRegistry => registry

/**
 * Fetches the routes that were not there at the start. To be awaited before a screen is opened whose route is not known yet.
 */
export async function learnRoutes(): Promise<void> {
  if (!fetchRoutes) return
  add(await fetchRoutes())
  fetchRoutes = undefined
}

function add(routes: readonly RouteRecord[]): void {
  for (const record of routes) records.set(record.path.slice(1), record)
}

export const isKnownRoute = (address: string): boolean => records.has(routeOf(address))
export const isTabRoute = (address: string): boolean => records.get(routeOf(address))?.meta.isTabBar ?? false

/** Throws for a route that the app does not have. While some routes are still missing, it cannot tell and does nothing. */
export function checkRoute(address: string): void {
  if (!fetchRoutes) readAddress(address)
}

/** Reads an address ("/pages/a/b?x=1", or relative) into a registered route, without the leading "/", and its query. */
export function readAddress(address: string): { record: RouteRecord; route: string; query: Query } {
  const [, ...queryParts] = address.split('?')
  const route = routeOf(address)
  const record = records.get(route)
  if (!record) throw new Error(`page "${route}" is not found`)
  return { record, route, query: parseQuery(queryParts.join('?')) }
}

function routeOf(address: string): string {
  const [path = ''] = address.split('?')
  const directory = path.startsWith('/') ? '/' : `/${presentRoute()}`
  // An http address, since older web views cannot take apart addresses with a scheme that they do not know.
  return new URL(path, `http://app${directory}`).pathname.slice(1)
}

function parseQuery(text: string): Query {
  const query: Record<string, string> = {}
  for (const pair of text.split('&')) {
    if (!pair) continue
    const at = pair.indexOf('=')
    const key = at < 0 ? pair : pair.slice(0, at)
    query[decodeText(key)] = at < 0 ? '' : decodeText(pair.slice(at + 1))
  }
  return query
}
