import { onScopeDispose } from 'vue'

const longPressMs = 500
const fingerPx = 10

/** Listeners for an element that is held down: `<div v-on="useLongPress(copy)">`. A finger that moves scrolls. */
export function useLongPress(act: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let start = { x: 0, y: 0 }
  const end = (): void => clearTimeout(timer)
  onScopeDispose(end)

  return {
    pointerdown({ clientX: x, clientY: y }: PointerEvent): void {
      end()
      start = { x, y }
      timer = setTimeout(act, longPressMs)
    },
    pointermove({ clientX, clientY }: PointerEvent): void {
      if (Math.hypot(clientX - start.x, clientY - start.y) > fingerPx) end()
    },
    pointerup: end,
    pointercancel: end,
    contextmenu: (event: Event): void => event.preventDefault(),
  }
}
