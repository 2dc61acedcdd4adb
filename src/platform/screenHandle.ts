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
import { livingScreens, openerOf, pageStack, type Screen, topScreen } from './screens'

/**
 * Opens other screens, asks questions and closes for one screen. A server's answer may come when the user has long gone
 * elsewhere: then `open` and `redirect` do nothing, and a question waits until the screen is seen again. If the screen has
 * closed, the question is not shown and counts as answered with "no".
 */
export interface ScreenHandle {
  /** Opens a screen over this one, or shows a tab: `screen.open('/pages/a/b', { id: 1 })`. */
  open<Url extends PageUrl>(url: Url, ...to: To<Url, OpenOptions>): void
  /** Opens a screen in place of this one. */
  redirect<Url extends PageUrl>(url: Url, ...to: To<Url, never>): void
  /** Closes this screen. Screens that the user has opened over it meanwhile stay open. */
  close(): void
  /** Closes this screen with all that stands over it, as at the end of a login. */
  closeWithAbove(): void
  /** Closes this screen and those below it, `length` in all, as at the end of several steps. */
  closeRoad(length: number): void
  /** False once the screen has closed; a covered one is still open. */
  isOpen(): boolean
  /** Whether this is the top screen. */
  isOnTop(): boolean
  /**
   * Whether the top screen was opened from this one, so that what the user chooses there is meant for this one. (A notice
   * may have opened the same kind of screen for somebody else.) Screens whose routes begin with `way` may lie between the
   * two.
   */
  hasOpenedTop(way?: string): boolean
  /** True when the user confirms. */
  showModal(options: ModalOptions): Promise<boolean>
  /** Gives the index of the chosen item; rejects with `Cancelled` when none is chosen. */
  showActionSheet(options: ActionSheetOptions): Promise<number>
  /**
   * For dialogs that open by themselves, so that they come one after the other. Waits until the turn before has ended and
   * this screen is the top one; if the screen has closed, it waits for ever.
   *
   *     const endTurn = await screen.takeTurn()
   *     await screen.showModal(…)
   *     endTurn()
   */
  takeTurn(): Promise<() => void>
}

/** The latest turn of each screen, as a promise that resolves when it ends. */
const lastTurns = new WeakMap<Screen, Promise<void>>()

export function handleOf(screen: Screen): ScreenHandle {
  const isOnTop = (): boolean => topScreen() === screen

  /** How many screens stand over this one; undefined if it has closed, or is a tab, which never closes. */
  function covering(): number | undefined {
    const place = pageStack().indexOf(screen)
    return place < 0 || screen.isTab ? undefined : pageStack().length - 1 - place
  }

  function closeRoad(length: number): void {
    const above = covering()
    if (above !== undefined) void goBack(length, above)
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
    closeWithAbove() {
      const above = covering()
      if (above !== undefined) void goBack(above + 1)
    },
    closeRoad,
    isOpen: () => livingScreens().includes(screen),
    isOnTop,
    hasOpenedTop: (way) => openerOf(topScreen() ?? screen, way) === screen,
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

/**
 * The handle of the top screen, for a tap that is handled outside of any component. To be called before anything is awaited.
 */
export function seenScreen(): ScreenHandle {
  const top = topScreen()
  if (!top) throw new Error('no screen is open yet')
  return handleOf(top)
}
