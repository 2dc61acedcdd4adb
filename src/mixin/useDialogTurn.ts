import { pageStack } from '@/platform/navigation'
import { currentScreen } from '@/platform/page'
import type { Screen } from '@/platform/screens'

/** The end of the last turn that a screen has given. */
const lastTurns = new WeakMap<Screen, Promise<void>>()

/**
 * Dialogs for which nobody has asked come one after the other: each waits for its turn on its screen, and for the screen to
 * be the top one. On a screen that has closed it waits for ever. To be taken in setup:
 *
 *     const takeTurn = useDialogTurn()
 *
 *     const endTurn = await takeTurn()
 *     await showModal(…)
 *     endTurn()
 */
export function useDialogTurn(): () => Promise<() => void> {
  const screen = currentScreen()

  return async () => {
    const turnBefore = lastTurns.get(screen)
    let endTurn = () => {}
    lastTurns.set(
      screen,
      new Promise((resolve) => {
        endTurn = resolve
      }),
    )
    await turnBefore
    if (pageStack().at(-1) !== screen) await new Promise<void>((resolve) => screen.hooks.once('show', resolve))
    return endTurn
  }
}
