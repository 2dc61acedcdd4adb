import { goBack, pageStack } from '@/platform/navigation'
import { currentScreen } from '@/platform/page'

/**
 * For a screen that closes itself when its work is done: by then the user may have left it, or opened another one over it.
 * To be taken in setup.
 */
export function useCloseScreen() {
  const screen = currentScreen()
  const isOpen = () => pageStack().includes(screen)

  return {
    isOpen,
    async close() {
      if (isOpen()) await goBack(pageStack().length - pageStack().indexOf(screen))
    },
  }
}
