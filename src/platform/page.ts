import { inject, type InjectionKey, onScopeDispose } from 'vue'
import type { Off } from './events'
import { type QueryFields, type QueryOf, readQuery } from './query'
import { handleOf, type ScreenHandle } from './screenHandle'
import type { TitleBarButton } from './registry'
import { type Channel, type Hook, openerOf, type Screen } from './screens'

export const screenKey: InjectionKey<Screen> = Symbol('screen')

/** The screen to which the component being set up belongs. */
export function currentScreen(): Screen {
  const screen = inject(screenKey, undefined)
  if (!screen) throw new Error('called outside the setup of a screen or of a component in one')
  return screen
}

/** This screen's own way to open others, to ask and to close. To be taken in setup. */
export const useScreen = (): ScreenHandle => handleOf(currentScreen())

/**
 * The query with which the screen was opened. The table of its area describes the values (see query.ts), so a number comes
 * as a number. If a needed value is missing or makes no sense, the user sees a message in place of the screen.
 */
export const pageQuery = <Fields extends QueryFields>(fields: Fields): QueryOf<Fields> =>
  readQuery(fields, currentScreen().query)

const whileAlive = (off: Off): void => onScopeDispose(off)

const hook =
  (name: Exclude<Hook, 'titleButton'>) =>
  (run: () => void): void =>
    whileAlive(currentScreen().hooks.on(name, run))

/** Every time the screen comes to the top or the app returns to the foreground with it on top. */
export const onShow = hook('show')
/** Once, after the first show. */
export const onReady = hook('ready')
export const onHide = hook('hide')
/** When the screen has closed, right before its components are removed. */
export const onUnload = hook('unload')
export const onPullDownRefresh = hook('pullDown')

/** A tap on a button of the title bar, by its index in the registry. */
export const onTitleButton = (run: (index: number) => void): void =>
  whileAlive(currentScreen().hooks.on('titleButton', run))

/**
 * For a screen on which the user chooses something for its opener, the screen below. The opener hears of the choice by
 * an event, but after a restart it has no component before the user sees it, and would miss the event. So this creates
 * its component early. `way` as in `hasOpenedTop`.
 */
export function wakeOpener(way?: string): void {
  const screen = currentScreen()
  const wake = () => {
    const opener = openerOf(screen, way)
    if (opener) opener.awake = true
  }
  onReady(() => requestAnimationFrame(() => setTimeout(wake)))
}

/** Gives true when the screen has handled the back key itself. */
export function onBackPress(handles: () => boolean): void {
  const { backPress } = currentScreen()
  backPress.add(handles)
  whileAlive(() => backPress.delete(handles))
}

/** Functions for the title bar of this screen; to be taken in setup and called at any time. */
export function useTitleBar(): {
  setTitle(text: string): void
  setTitleBar(colors: { color?: string; background?: string }): void
  /** Changes a button, by its index in the registry: `setButton(0, { text: '完成', badge: '3' })`, `setButton(1, { hidden: true })`. */
  setButton(index: number, change: Partial<TitleBarButton>): void
} {
  const screen = currentScreen()
  return {
    setTitle(text) {
      screen.title = text
    },
    setTitleBar(colors) {
      screen.titleBar = { ...screen.titleBar, ...colors }
    },
    setButton(index, change) {
      screen.buttons = screen.buttons.map((button, place) => (place === index ? { ...button, ...change } : button))
    },
  }
}

/** How far the screen's content is scrolled, in px; for places that the user should find again or be led to. */
export function useScrollPlace(): {
  /** What scrolls; undefined until the screen is there. */
  readonly element: HTMLElement | undefined
  readonly top: number
  scrollTo(top: number, behavior?: 'smooth' | 'instant'): void
} {
  const screen = currentScreen()
  return {
    get element() {
      return screen.scroller
    },
    get top() {
      return screen.scroller?.scrollTop ?? 0
    },
    scrollTo(top, behavior = 'instant') {
      screen.scroller?.scrollTo({ top, behavior })
    },
  }
}

/** Gives the function that ends the refresh indicator, for screens that use the system's pull-down. */
export function useStopPullDown(): () => void {
  const screen = currentScreen()
  return () => {
    screen.refreshing = false
  }
}

/** The line between this screen and the one that opened it. */
export function openerChannel(): Pick<Channel, 'emit' | 'on'> {
  const { toOpener, fromOpener } = currentScreen()
  return {
    emit: toOpener.emit,
    on(name, listener) {
      const off = fromOpener.on(name, listener)
      whileAlive(off)
      return off
    },
  }
}
