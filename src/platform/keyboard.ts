import { readonly, shallowRef } from 'vue'
import { nativeShell } from './shell'

const height = shallowRef(0)

/** How much of the window the phone's keyboard covers, in px; 0 while it is closed. */
export const keyboardHeight = readonly(height)

export function hideKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/**
 * Keeps two styles up to date. `--keyboard-height` is how much the keyboard covers. `--keyboard-pan` is the part of it for
 * which the app has to make room itself: browsers move their view to a covered field, an iPhone's shell does not.
 */
export function followKeyboard(): void {
  const root = document.documentElement
  /** The keyboard's height as an iPhone's shell tells it. */
  let shellHeight = 0

  const measure = (): void => {
    const { height: seenHeight = root.clientHeight, scale = 1 } = visualViewport ?? {}
    const panned = Math.max(0, Math.round(root.clientHeight - seenHeight * scale))
    const covered = Math.max(panned, Math.round(shellHeight))
    if (covered === height.value) return
    height.value = covered
    root.style.setProperty('--keyboard-height', `${covered}px`)
    root.style.setProperty('--keyboard-pan', `${covered - panned}px`)
    if (covered) showField()
  }
  visualViewport?.addEventListener('resize', measure)

  if (nativeShell()?.getPlatform() !== 'ios') return // Android's shell makes the page itself smaller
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

/** Scrolls the field in which the user types into the part that the keyboard leaves free. */
function showField(): void {
  const field = document.activeElement
  if (!field?.matches('input, textarea, [contenteditable]')) return
  // The browser has already moved its view to the field. These screens become smaller instead, so the view moves back.
  if (field.closest('.screen--resized, .screen:has(.action-bar)')) scrollTo(0, 0)
  field.scrollIntoView({ block: 'nearest' })
}
