import { ref, shallowReactive, type Component } from 'vue'
import { createEventBus, type EventBus } from './events'
import { openingTitle, type PageRegistry, type RouteRecord, type TitleBarButton, type WindowStyle } from './registry'

export type Query = Readonly<Record<string, string>>

/** What a screen and its opener tell each other; names and payloads are agreed between the two. */
export type Channel = EventBus<Record<string, unknown>>

interface HookTable {
  show: void
  ready: void
  hide: void
  unload: void
  pullDown: void
  reachBottom: void
  titleButton: number
}
export type Hook = keyof HookTable

/** One screen on the page stack. */
export interface Screen {
  readonly id: number
  /** The route without a leading "/". */
  readonly route: string
  readonly query: Query
  readonly isTab: boolean
  /** A back press on it leaves the app. */
  readonly isQuit: boolean
  readonly isOverlay: boolean
  readonly window: WindowStyle
  readonly hooks: EventBus<HookTable>
  readonly backPress: Set<() => boolean>
  /** From this screen to its opener, and back. */
  readonly toOpener: Channel
  readonly fromOpener: Channel
  /** Who was logged in when it opened, as `setUpScreens` was told; the empty text for a guest. */
  user: string
  /** It is on the stack, and the one below it is still seen. */
  isComing: boolean
  /** Its component exists; a screen below the top one after a reload is only made when it is seen. */
  awake: boolean
  mounted: boolean
  title: string
  titleBar: { color: string; background: string }
  buttons: readonly TitleBarButton[]
  /** The element that scrolls its content. */
  scroller: HTMLElement | undefined
  refreshing: boolean
}

export class UnknownRoute extends Error {
  constructor(route: string) {
    super(`page "${route}" is not found`)
  }
}

interface Stack {
  /** Tab screens made so far; each is made once and kept. */
  tabs: Screen[]
  tab: Screen | undefined
  /** Screens opened over the tab, the top one last. */
  pages: Screen[]
}

/** While this is set, screens come and go without a movement. */
export const isStill = ref(false)

type FindScreen = (() => Promise<Component>) | undefined
export type LoadScreen = (route: string) => FindScreen | Promise<FindScreen>

const stack = shallowReactive<Stack>({ tabs: [], tab: undefined, pages: [] })
const records = new Map<string, RouteRecord>()
let registry: PageRegistry
let loadScreen: LoadScreen
let presentUser: () => string
let fetchRoutes: FetchRoutes | undefined
let lastId = 0
let shown: Screen | undefined
let inForeground = true

type FetchRoutes = () => Promise<readonly RouteRecord[]>

/**
 * Must run once before the first screen. `load` finds a route's component; undefined: not built yet. `user` says who is
 * logged in. Where `pages` has not all routes, `more` fetches them.
 */
export function setUpScreens(
  pages: PageRegistry,
  load: LoadScreen,
  user: () => string = () => '',
  more?: FetchRoutes,
): void {
  registry = pages
  loadScreen = load
  presentUser = user
  fetchRoutes = more
  records.clear()
  screenComponents.clear()
  for (const record of pages.routes) records.set(record.path.slice(1), record)
  replaceStack(undefined, [])
}

export const pageRegistry = (): PageRegistry => registry

/** A screen whose component is known is drawn together with its frame. */
export const screenComponents = new Map<string, Component>()

/** Undefined: not built yet. */
export async function loadComponent(route: string): Promise<Component | undefined> {
  const found = loadScreen(route)
  const find = found instanceof Promise ? await found : found // whose code is then asked for before anything is drawn
  const component = await find?.()
  if (component) screenComponents.set(route, component)
  return component
}

/** The screen comes with its content, and without it only when its code is long in coming. */
export function awaitContent(screen: Screen): void {
  if (screenComponents.has(screen.route)) return
  const come = () => {
    screen.isComing = false
  }
  screen.isComing = true
  loadComponent(screen.route).then(come, come)
  setTimeout(come, 150)
}

/** Whether somebody else is logged in than the user who has opened a screen. */
export const isLeftBy = (user: string): boolean => !!user && !!presentUser() && user !== presentUser()
export { presentUser }

/** The stack from the tab up to the top screen. */
export function pageStack(): readonly Screen[] {
  return stack.tab ? [stack.tab, ...stack.pages] : stack.pages
}

/** Every living screen in drawing order: the kept tabs, then the stack above them. */
export function livingScreens(): readonly Screen[] {
  return [...stack.tabs, ...stack.pages]
}

export const topScreen = (): Screen | undefined => stack.pages.at(-1) ?? stack.tab

/** The top screen, and below overlays the screen that they cover. */
export function visibleScreens(): readonly Screen[] {
  const all = pageStack()
  return all.slice(
    Math.max(
      0,
      all.findLastIndex((screen) => !screen.isOverlay),
    ),
  )
}

/** Whoever opens a screen before all routes are there waits for them. */
export async function learnRoutes(): Promise<void> {
  if (!fetchRoutes) return
  const more = await fetchRoutes()
  for (const record of more) records.set(record.path.slice(1), record)
  fetchRoutes = undefined
}

/** Throws for a route that the app does not have, once all of them are there. */
export function checkRoute(address: string): void {
  if (!fetchRoutes) readAddress(address)
}

/** The route without a leading "/"; a relative address starts at the top screen's directory. */
function routeOf(address: string): string {
  const [path = ''] = address.split('?')
  const directory = path.startsWith('/') ? '/' : `/${topScreen()?.route ?? ''}`
  return new URL(path, `app://app${directory}`).pathname.slice(1)
}

export const isKnownRoute = (address: string): boolean => records.has(routeOf(address))
export const isTabRoute = (address: string): boolean => records.get(routeOf(address))?.meta.isTabBar ?? false

/** Reads an address ("/pages/a/b?x=1", or relative to the top screen's directory) into a registered route and its query. */
export function readAddress(address: string): { record: RouteRecord; route: string; query: Query } {
  const [, ...queryParts] = address.split('?')
  const route = routeOf(address)
  const record = records.get(route)
  if (!record) throw new UnknownRoute(route)
  return { record, route, query: readQuery(queryParts.join('?')) }
}

export const writeAddress = ({ route, query }: Screen): string => {
  const pairs = Object.entries(query).map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value)}`)
  return `/${route}${pairs.length ? `?${pairs.join('&')}` : ''}`
}

export function createScreen(address: string, style?: WindowStyle): Screen {
  const { record, route, query } = readAddress(address)
  const window = { ...registry.window, ...record.window, ...style }
  const color = window.navigationBarTextStyle === 'black' ? '#000000' : '#ffffff'
  return shallowReactive({
    id: ++lastId,
    route,
    query: record.meta.isTabBar ? {} : query,
    isTab: record.meta.isTabBar ?? false,
    isQuit: record.meta.isQuit ?? false,
    isOverlay: window.background === 'transparent',
    window,
    hooks: createEventBus<HookTable>(),
    backPress: new Set<() => boolean>(),
    toOpener: createEventBus<Record<string, unknown>>(),
    fromOpener: createEventBus<Record<string, unknown>>(),
    user: presentUser(),
    isComing: false,
    awake: false,
    mounted: false,
    title: openingTitle(record.window),
    titleBar: {
      color: (window.titleNView && window.titleNView.titleColor) || color,
      background: window.navigationBarBackgroundColor ?? '',
    },
    buttons: (window.titleNView && window.titleNView.buttons) || [],
    scroller: undefined,
    refreshing: false,
  })
}

/** Shows a tab (the present one when none is given) with these screens above it; what is no longer on the stack is closed. */
export function replaceStack(tab: Screen | undefined, pages: Screen[]): void {
  const closed = stack.pages.filter((screen) => !pages.includes(screen))
  if (!tab) closed.push(...stack.tabs)
  stack.tabs = tab ? (stack.tabs.includes(tab) ? stack.tabs : [...stack.tabs, tab]) : []
  stack.tab = tab
  stack.pages = pages
  settle()
  for (const screen of closed.reverse()) close(screen)
}

export const keptTab = (route: string): Screen | undefined => stack.tabs.find((screen) => screen.route === route)
export const currentTab = (): Screen | undefined => stack.tab
export const pagesAboveTab = (): readonly Screen[] => stack.pages

/** The screen's component stands on the page now, in an element that scrolls. */
export function screenMounted(screen: Screen, scroller?: HTMLElement | null): void {
  screen.mounted = true
  screen.scroller = scroller ?? undefined
  settle()
}

export function setForeground(value: boolean): void {
  inForeground = value
  settle()
}

/** Tells the screens who is seen now: at any time at most one screen stands between its show and its hide hook. */
function settle(): void {
  for (const screen of visibleScreens()) screen.awake = true
  const top = topScreen()
  const next = inForeground && top?.mounted ? top : undefined
  if (next === shown) return
  const before = shown
  shown = next
  before?.hooks.emit('hide', undefined)
  if (!next || shown !== next) return
  next.hooks.emit('show', undefined)
  if (!readied.has(next)) {
    readied.add(next)
    next.hooks.emit('ready', undefined)
  }
}
const readied = new WeakSet<Screen>()

function close(screen: Screen): void {
  screen.hooks.emit('unload', undefined)
  screen.mounted = false
  screen.scroller = undefined
}

function readQuery(text: string): Query {
  const query: Record<string, string> = {}
  for (const pair of text.split('&')) {
    if (!pair) continue
    const at = pair.indexOf('=')
    const key = at < 0 ? pair : pair.slice(0, at)
    query[decode(key)] = at < 0 ? '' : decode(pair.slice(at + 1))
  }
  return query
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // a "%" that escapes nothing is a per cent sign
  }
}
