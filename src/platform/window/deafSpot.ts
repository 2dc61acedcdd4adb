import { shallowRef } from 'vue'

/** Many a finger taps twice: the second tap must not hit what has just come up below it. */
const doubleTapMs = 400

let lastTap = { left: '', top: '', at: -Infinity }
let timer: ReturnType<typeof setTimeout> | undefined

/** Where taps go nowhere for the moment; ScreenHost covers it. */
export const deafSpot = shallowRef<{ left: string; top: string }>()

/** For whoever takes something away from under the finger. */
export function deafen(): void {
  const { left, top, at } = lastTap
  if (performance.now() - at > doubleTapMs) return
  deafSpot.value = { left, top }
  clearTimeout(timer)
  timer = setTimeout(() => { deafSpot.value = undefined }, doubleTapMs)
}

addEventListener('click', ({ detail, clientX, clientY }) => {
  const isByKey = detail === 0
  if (!isByKey) lastTap = { left: `${clientX}px`, top: `${clientY}px`, at: performance.now() }
}, true)
