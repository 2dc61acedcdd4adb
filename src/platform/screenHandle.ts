import { type ActionSheetOptions, type ModalOptions, showActionSheet, showModal } from './dialogs'
import {
  goBack,
  openPage,
  type OpenOptions,
  type PageUrl,
  type PlainUrl,
  redirectTo,
  switchTab,
  type To,
} from './navigation'
import { checkRoute, isTabRoute } from './routes'
import { livingScreens, pageStack, type Screen, topScreen } from './screens'

/**
 * One screen's own way to open others, to ask and to close. An answer may come when the user has long gone elsewhere: then
 * nothing opens, and a question waits until the screen is seen again. On a screen that has closed nobody is asked, which
 * counts as "no".
 */
export interface ScreenHandle {
  /** Opens a screen over this one, or shows a tab: `screen.open('/pages/a/b', { id: 1 })`. */
  open<Url extends PageUrl>(url: Url, ...to: To<Url, OpenOptions>): void
  /** Opens a screen in place of this one. */
  redirect<Url extends PageUrl>(url: Url, ...to: To<Url, never>): void
  /** Closes this screen with all that the user has opened over it. */
  close(): void
  /** Closes a road of so many screens, of which this one is the last. */
  closeRoad(length: number): void
  /** False once the screen has closed. One that another covers is open. */
  isOpen(): boolean
  /** Whether the user has this screen before him. */
  isOnTop(): boolean
  /**
   * Whether the screen that the user sees was opened from this one: then what is chosen there is meant for it. A notice may
   * have opened the same kind of screen over this one, for somebody else. Screens whose routes begin with `way` only lie on
   * the road from here to there.
   */
  hasOpenedTop(way?: string): boolean
  /** True when the user confirms. */
  showModal(options: ModalOptions): Promise<boolean>
  /** Gives the index of the chosen item; rejects with `Cancelled` when none is chosen. */
  showActionSheet(options: ActionSheetOptions): Promise<number>
  /**
   * For dialogs for which the user has not asked: each waits until the one before has ended its turn and the screen is the
   * top one, on a closed screen for ever.
   *
   *     const endTurn = await screen.takeTurn()
   *     await screen.showModal(…)
   *     endTurn()
   */
  takeTurn(): Promise<() => void>
}

/** The end of the last turn that a screen has given. */
const lastTurns = new WeakMap<Screen, Promise<void>>()

export function handleOf(screen: Screen): ScreenHandle {
  const isOnTop = (): boolean => topScreen() === screen

  function closeRoad(length: number): void {
    const place = pageStack().indexOf(screen)
    if (place >= 0 && !screen.isTab) void goBack(pageStack().length - place + length - 1)
  }

  return {
    open(url, ...to) {
      if (!isOnTop()) return
      checkRoute(url)
      if (isTabRoute(url)) void switchTab(url as PlainUrl)
      else void openPage(url, ...to)
    },
    redirect(url, ...to) {
      if (isOnTop()) void redirectTo(url, ...to)
    },
    close: () => closeRoad(1),
    closeRoad,
    isOpen: () => livingScreens().includes(screen),
    isOnTop,
    hasOpenedTop: (way) =>
      pageStack()
        .slice(0, -1)
        .findLast(({ route }) => !way || !route.startsWith(way)) === screen,
    showModal: (options) => showModal(options, screen),
    showActionSheet: (options) => showActionSheet(options, screen),
    async takeTurn() {
      const turnBefore = lastTurns.get(screen)
      let endTurn = (): void => {}
      lastTurns.set(
        screen,
        new Promise((resolve) => {
          endTurn = resolve
        }),
      )
      await turnBefore
      if (!isOnTop()) await new Promise<void>((resolve) => screen.hooks.once('show', resolve))
      return endTurn
    },
  }
}

/** The handle of the screen that the user sees, for what a tap starts outside of any component. To be taken at once. */
export function seenScreen(): ScreenHandle {
  const top = topScreen()
  if (!top) throw new Error('no screen is open yet')
  return handleOf(top)
}
