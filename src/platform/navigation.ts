import { reactive } from 'vue'
import type { Off } from './events'
import type { WindowStyle } from './registry'
import { isKnownRoute, learnRoutes, pageRegistry, readAddress } from './routes'
import {
  addressOf,
  awaitContent,
  createScreen,
  currentTab,
  keptTab,
  loadComponent,
  pagesAboveTab,
  pageStack,
  presentUser,
  replaceStack,
  type Screen,
  topScreen,
} from './screens'
import { writeAddress } from './writeAddress'

export { pageStack, type Screen }

/** The page registry fills this, so that a mistyped route does not compile. */
export interface KnownRoutes {}
type KnownRoute = Extract<keyof KnownRoutes, string>

/** The type of each route's query, by route with its leading "/". Each area adds its own (see query.ts). */
export interface PageQueries {}

declare const written: unique symbol
/** A whole address with its query, as `pageUrl` and `addressFromOutside` write it. Nobody writes one by hand. */
type Address = string & { readonly [written]: true }

/**
 * Where a screen can be opened: a route, or an address with its query. `PlainUrl` leaves out the routes that need a query.
 */
export type PageUrl = `/${KnownRoute}` | Address

/** What can be opened without a further query: an address, or a route that needs none. */
export type PlainUrl =
  | {
      [Url in `/${KnownRoute}`]: Url extends keyof PageQueries ? Optional<Url, PageQueries[Url]> : Url
    }[`/${KnownRoute}`]
  | Address
type Optional<Url, Query> = Partial<Query> extends Query ? Url : never

/** The query of a route, if it has one. */
type QueryFor<Url> = Url extends keyof PageQueries ? OrNull<PageQueries[Url]> : undefined
/**
 * Takes null wherever undefined is allowed: servers' records have null for what is missing, and both are left out of the
 * address.
 */
type OrNull<Query> = { [Key in keyof Query]: undefined extends Query[Key] ? Query[Key] | null : Query[Key] }

/**
 * The arguments after a route or an address: the query, which may be left out if the route needs none, and options. (For a
 * mistyped route, too: then the compiler complains about the route and not about a missing query.)
 */
export type To<Url, Options> = [Url] extends [PlainUrl] | [PageUrl extends Url ? unknown : never]
  ? [query?: QueryFor<Url>, options?: Options]
  : [query: QueryFor<Url>, options?: Options]

/** Builds an address; objects travel as JSON, what is undefined or null is left out. */
export function pageUrl<Url extends keyof PageQueries>(route: Url, query: QueryFor<Url>): Address {
  return writeAddress(route, query) as Address
}

/**
 * Builds an address from a route that a server, a push message or a link has written, so the compiler cannot check it. A
 * route that the app does not have opens nothing, and the screen checks its query as always.
 */
export function addressFromOutside(route: string, query?: object): Address {
  return writeAddress(route.replace(/^pages\//, '/pages/'), query) as Address
}

/** Fetches the code of the screen that the user is likely to open next, while the phone has nothing else to do. */
export function fetchScreen(route: `/${KnownRoute}`): void {
  loadComponent(route.slice(1)).catch(console.warn)
}

export interface OpenOptions {
  /** Listens to what the opened screen tells its opener. */
  events?: Readonly<Record<string, (payload: never) => void>>
  /** How the screen moves in, if not in the way that `pages.ts` gives for its route. */
  animation?: Pick<WindowStyle, 'animationType' | 'animationDuration'>
}

/** A second tap within this time does not open the same screen twice. */
export const doubleTapMs = 400
let lastOpened: { id: number; address: string; at: number } | undefined

/** Opens a screen over the present one. The code of a screen opens others through its handle, `useScreen()`. */
export async function openPage<Url extends PageUrl>(
  url: Url,
  ...[query, { events = {}, animation } = {}]: To<Url, OpenOptions>
): Promise<Screen> {
  if (!isKnownRoute(url)) await learnRoutes()
  refuseTab(url, 'openPage')
  const screen = createScreen(writeAddress(url, query), animation)
  const address = addressOf(screen)
  const top = topScreen()
  if (
    top
    && lastOpened?.id === top.id
    && lastOpened.address === address
    && performance.now() - lastOpened.at < doubleTapMs
  ) {
    return top
  }
  for (const [name, listener] of Object.entries(events))
    screen.toOpener.on(name, listener as (payload: unknown) => void)
  lastOpened = { id: screen.id, address, at: performance.now() }
  awaitContent(screen)
  replaceStack(currentTab(), [...pagesAboveTab(), screen])
  return screen
}

/** Opens a screen in place of the present one. */
export async function redirectTo<Url extends PageUrl>(url: Url, ...[query]: To<Url, never>): Promise<Screen> {
  if (!isKnownRoute(url)) await learnRoutes()
  refuseTab(url, 'redirectTo')
  const screen = createScreen(writeAddress(url, query))
  replaceStack(pagesAboveTab().length ? currentTab() : undefined, [...pagesAboveTab().slice(0, -1), screen])
  return screen
}

/**
 * Closes the top `delta` screens, but never the lowest one. If that one is alone and no tab, the first tab takes its
 * place. `above`: this many screens on top stay open, and the screens below them close.
 */
export async function goBack(delta = 1, above = 0): Promise<void> {
  const pages = pagesAboveTab()
  if (!currentTab() && pages.length === 1) return switchTab(addressFromOutside(pageRegistry().entryPagePath))
  const lowest = currentTab() || above ? 0 : 1
  const end = pages.length - above
  replaceStack(currentTab(), [...pages.slice(0, Math.max(lowest, end - delta)), ...pages.slice(end)])
}

/** Shows a tab and closes all that stands above it. A query does not reach the tab. */
export async function switchTab(url: PlainUrl): Promise<void> {
  const { route, record } = readAddress(url)
  if (!record.meta.isTabBar) throw new Error(`switchTab: "${route}" is no tab`)
  replaceStack(keptTab(route) ?? createScreen(url), [])
}

/** Closes every screen, the kept tabs too, and opens this one. */
export async function relaunch(url: PlainUrl): Promise<void> {
  if (!isKnownRoute(url)) await learnRoutes()
  const screen = createScreen(url)
  replaceStack(undefined, [])
  replaceStack(screen.isTab ? screen : undefined, screen.isTab ? [] : [screen])
}

/**
 * Starts with the given stack of addresses (the lowest first), as after a reload; unknown ones are left out. `users` says who
 * has opened them.
 */
export function restoreStack(addresses: readonly string[], users: readonly string[] = []): void {
  const screens = addresses.flatMap((address, index) => {
    try {
      const screen = createScreen(address)
      screen.user = users[index] ?? screen.user
      return [screen]
    } catch {
      return []
    }
  })
  const entry = `/${pageRegistry().entryPagePath}`
  const first = screens[0]?.isTab ? screens.shift() : undefined
  replaceStack(
    first ?? createScreen(entry),
    screens.filter((screen) => !screen.isTab),
  )
  if (presentUser()) closeLeftScreens() // without a login the user of these screens may still come back through the login page
}

/** Closes the screens that another user has left open, with all above them. The present user takes over a guest's. */
export function closeLeftScreens(): void {
  const user = presentUser()
  const lowest = pagesAboveTab().findIndex((screen) => screen.user && screen.user !== user)
  if (lowest >= 0) {
    const tab = currentTab() ?? (lowest === 0 ? createScreen(`/${pageRegistry().entryPagePath}`) : undefined)
    replaceStack(tab, pagesAboveTab().slice(0, lowest))
  }
  for (const screen of pageStack()) screen.user = user
}

/**
 * What the phone's back key does: an open overlay closes, the screen may handle it itself, then the top screen closes.
 * Gives false on a screen from which back leaves the app.
 */
export function pressBack(): boolean {
  const closeOverlay = [...backHandlers].at(-1)
  if (closeOverlay) {
    closeOverlay()
    return true
  }
  const top = topScreen()
  if ([...(top?.backPress ?? [])].reverse().some((handles) => handles())) return true
  if (!top || top.isQuit) return false
  goBack()
  return true
}

const backHandlers = new Set<() => void>()

/**
 * For whatever lies over the screens, such as a dialog or the scanner: the back key calls `close` before any screen hears of
 * it.
 */
export function catchBackKey(close: () => void): Off {
  backHandlers.add(close)
  return () => backHandlers.delete(close)
}

/** Whether a dialog, a sheet or the like lies over the screens. */
export const hasOverlay = (): boolean => backHandlers.size > 0

/** Badge texts and red dots by tab index. */
export const tabMarks = reactive({ badges: {} as Record<number, string>, redDots: {} as Record<number, boolean> })

export function setTabBadge(index: number, text: string): void {
  tabMarks.badges[index] = text
}
export function removeTabBadge(index: number): void {
  delete tabMarks.badges[index]
}
export function showTabRedDot(index: number): void {
  tabMarks.redDots[index] = true
}
export function hideTabRedDot(index: number): void {
  delete tabMarks.redDots[index]
}

function refuseTab(url: string, operation: string): void {
  const { route, record } = readAddress(url)
  if (record.meta.isTabBar) throw new Error(`${operation}: "${route}" is a tab; switch to it`)
}
