import { shallowRef } from 'vue'
import { doubleTapMs } from '../navigation'

let lastTap = { left: '', top: '', at: -Infinity }
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Where the user has just tapped. Many people tap twice, and the second tap must not hit what has appeared there meanwhile,
 * so for a moment `ScreenHost` covers this spot with an element that takes the taps.
 */
export const deafSpot = shallowRef<{ left: string; top: string }>()

/** Protects the spot of the latest tap. To be called by whatever closes or moves something under the user's finger. */
export function deafen(): void {
  const { left, top, at } = lastTap
  if (performance.now() - at > doubleTapMs) return
  deafSpot.value = { left, top }
  clearTimeout(timer)
  timer = setTimeout(() => {
    deafSpot.value = undefined
  }, doubleTapMs)
}

addEventListener(
  'click',
  ({ detail, clientX, clientY }) => {
    const isByKey = detail === 0
    if (!isByKey) lastTap = { left: `${clientX}px`, top: `${clientY}px`, at: performance.now() }
  },
  true,
)
