import { nextTick, type ShallowRef } from 'vue'
import type { Screen } from '../screens'

/** At the start the page itself has the focus; to move it would lay out a screen that is not complete yet. */
let isStart = true

/**
 * Moves the focus into the screen that has come up, to the control that had it last, so that keys and a screen reader
 * go on there. Without such a control, `content` takes the focus.
 */
export function useScreenFocus(screen: Screen, content: Readonly<ShallowRef<HTMLElement | null>>): void {
  let lastFocused: HTMLElement | undefined

  screen.hooks.on('hide', () => {
    const focused = document.activeElement
    const isControl = focused instanceof HTMLElement && !focused.matches('input, textarea') // a field would bring up the keyboard
    lastFocused = isControl && content.value?.contains(focused) ? focused : undefined
  })

  screen.hooks.on('show', async () => {
    if (isStart) {
      isStart = false
      return
    }
    await nextTick()
    const focused = document.activeElement ?? document.body
    const isElsewhere = focused !== document.body && !focused.closest('.screen, [inert]') // in a dialog, on a tab
    if (isElsewhere || content.value?.parentElement?.contains(focused)) return
    const target = lastFocused?.isConnected ? lastFocused : content.value
    target?.focus({ preventScroll: true })
  })
}
