import { readonly, shallowRef } from 'vue'
import { nativeShell } from './shell'

const height = shallowRef(0)

/** How much of the window the phone's keyboard covers, in px; 0 while it is closed. */
export const keyboardHeight = readonly(height)

export function hideKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/**
 * Keeps the keyboard's room in `--keyboard-height`, and in `--keyboard-pan` the part of it for which nobody else makes up:
 * a browser moves its view to a covered field by itself, a native shell does not.
 */
export function followKeyboard(): void {
  const root = document.documentElement
  /** As the shell tells it. Some phones make the window smaller by it. */
  let shellHeight = 0
  let fullHeight = root.clientHeight

  const measure = (): void => {
    if (!shellHeight) fullHeight = root.clientHeight
    const { height: seenHeight = root.clientHeight, scale = 1 } = visualViewport ?? {}
    const panned = Math.max(0, Math.round(root.clientHeight - seenHeight * scale))
    const covered = Math.max(panned, Math.round(shellHeight - (fullHeight - root.clientHeight)))
    if (covered === height.value) return
    height.value = covered
    root.style.setProperty('--keyboard-height', `${covered}px`)
    root.style.setProperty('--keyboard-pan', `${covered - panned}px`)
    if (covered) showField()
  }
  visualViewport?.addEventListener('resize', measure)

  if (!nativeShell()) return
  import('@capacitor/keyboard')
    .then(({ Keyboard }) =>
      Promise.all([
        Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => {
          shellHeight = keyboardHeight
          measure()
        }),
        Keyboard.addListener('keyboardWillHide', () => {
          shellHeight = 0
          measure()
        }),
      ]),
    )
    .catch(console.warn)
}

/** What the user types into stays in the part of the screen that is left. */
function showField(): void {
  const field = document.activeElement
  if (!field?.matches('input, textarea, [contenteditable]')) return
  // The browser has moved its view before the screen above the keyboard became smaller.
  if (field.closest('.screen--resized, .screen:has(.action-bar)')) scrollTo(0, 0)
  field.scrollIntoView({ block: 'nearest' })
}
