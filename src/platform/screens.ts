import { ref, shallowReactive, type Component } from 'vue'
import { createEventBus, type EventBus } from './events'
import { openingTitle, type PageRegistry, type TitleBarButton, type WindowStyle } from './registry'
import { type FetchRoutes, pageRegistry, type Query, readAddress, setUpRoutes } from './routes'
import { writeAddress } from './writeAddress'

/** What a screen and its opener tell each other; names and payloads are agreed between the two. */
export type Channel = EventBus<Record<string, unknown>>

interface HookTable {
  show: void
  ready: void
  hide: void
  unload: void
  pullDown: void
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
  /** Who was logged in when it opened; the empty text for a guest. */
  user: string
  /** Already on the stack, but not drawn yet: the screen below it can still be seen. */
  isComing: boolean
  /** Whether its component is created. After a reload, a screen below the top one has none until it is seen. */
  awake: boolean
  mounted: boolean
  isClosed: boolean
  title: string
  titleBar: { color: string; background: string }
  buttons: readonly TitleBarButton[]
  /** The element that scrolls its content. */
  scroller: HTMLElement | undefined
  refreshing: boolean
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
/**
 * While this is set, only the home tab's content is drawn. Tab bar, dialogs and all else follow once the user can read it.
 */
export const isAlone = ref(false)

type FindScreen = (() => Promise<Component>) | undefined
export type LoadScreen = (route: string) => FindScreen | Promise<FindScreen>

const stack = shallowReactive<Stack>({ tabs: [], tab: undefined, pages: [] })
let loadScreen: LoadScreen
/** Who is logged in, as `setUpScreens` was told; the empty text for a guest. */
export let presentUser: () => string
let lastId = 0
let shown: Screen | undefined
let inForeground = true

/**
 * Must run once before the first screen. `load` finds a route's component. `user` says who is logged in. Where `pages` has
 * not all routes, `more` fetches them.
 */
export function setUpScreens(
  pages: PageRegistry,
  load: LoadScreen,
  user: () => string = () => '',
  more?: FetchRoutes,
): void {
  setUpRoutes(pages, () => topScreen()?.route ?? '', more)
  loadScreen = load
  presentUser = user
  screenComponents.clear()
  replaceStack(undefined, [])
}

/** The components loaded so far, by route. A screen whose component is known is drawn together with its frame. */
export const screenComponents = new Map<string, Component>()

export async function loadComponent(route: string): Promise<Component | undefined> {
  const found = loadScreen(route)
  const find = found instanceof Promise ? await found : found // a needless wait would let the code load only after drawing
  const component = await find?.()
  if (component) screenComponents.set(route, component)
  return component
}

/** Waits for the screen's content before it is shown. If its code takes long to load, the empty screen is shown first. */
export function awaitContent(screen: Screen): void {
  if (screenComponents.has(screen.route)) return
  const come = () => {
    screen.isComing = false
  }
  screen.isComing = true
  loadComponent(screen.route).then(come, come)
  setTimeout(come, 150)
}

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
  const lowest = all.findLastIndex((screen) => !screen.isOverlay)
  return all.slice(Math.max(0, lowest))
}

/**
 * The screen from which this one was opened. Others whose routes begin with `way` may lie between the two; they are passed
 * over.
 */
export const openerOf = (screen: Screen, way?: string): Screen | undefined =>
  pageStack()
    .slice(0, Math.max(0, pageStack().indexOf(screen)))
    .findLast(({ route }) => !way || !route.startsWith(way))

/** The address that opens the same screen again. */
export const addressOf = ({ route, query }: Screen): string => writeAddress(`/${route}`, query)

export function createScreen(address: string, style?: WindowStyle): Screen {
  const { record, route, query } = readAddress(address)
  const window = { ...pageRegistry().window, ...record.window, ...style }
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
    isClosed: false,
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

/**
 * Shows a tab with these screens above it. Without a tab, the kept tabs close, too. Screens that leave the stack close.
 */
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

/** To be called when the screen's component is on the page, with the element that scrolls it. */
export function screenMounted(screen: Screen, scroller?: HTMLElement | null): void {
  screen.mounted = true
  screen.scroller = scroller ?? undefined
  settle()
}

export function setForeground(value: boolean): void {
  inForeground = value
  settle()
}

/** Calls the show and hide hooks after any change, so that at most one screen counts as shown at a time. */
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
  screen.isClosed = true
  screen.hooks.emit('unload', undefined)
  screen.mounted = false
  screen.scroller = undefined
}
