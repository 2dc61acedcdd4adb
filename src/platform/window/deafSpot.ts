import { shallowRef } from 'vue'
import { doubleTapMs } from '../navigation'

let lastTap = { left: '', top: '', at: -Infinity }
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Many a finger taps twice, and the second tap must not hit what has just come up below it: here taps go nowhere for the
 * moment. ScreenHost covers the spot.
 */
export const deafSpot = shallowRef<{ left: string; top: string }>()

/** For whoever takes something away from under the finger. */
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
