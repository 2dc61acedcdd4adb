interface Finger {
  x: number
  y: number
}

interface Gestures {
  /** In px. */
  onMove(dx: number, dy: number): void
  /** How much wider the fingers stand, and their middle in the window. */
  onPinch(factor: number, middle: Finger): void
}

/** One finger moves, two fingers zoom and move. Gives the listeners of the area. */
export function useTouches({ onMove, onPinch }: Gestures) {
  const fingers = new Map<number, Finger>()

  function pointerdown({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent): void {
    if (fingers.size === 2) return
    ;(currentTarget as Element).setPointerCapture(pointerId)
    fingers.set(pointerId, { x, y })
  }

  function pointermove({ pointerId, clientX: x, clientY: y }: PointerEvent): void {
    if (!fingers.has(pointerId)) return
    const before = spread([...fingers.values()])
    fingers.set(pointerId, { x, y })
    const after = spread([...fingers.values()])
    onMove(after.middle.x - before.middle.x, after.middle.y - before.middle.y)
    if (before.distance) onPinch(after.distance / before.distance, after.middle)
  }

  const end = ({ pointerId }: PointerEvent): void => void fingers.delete(pointerId)
  return { pointerdown, pointermove, pointerup: end, pointercancel: end }
}

function spread([first = { x: 0, y: 0 }, second = first]: Finger[]) {
  return {
    middle: { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 },
    distance: Math.hypot(first.x - second.x, first.y - second.y),
  }
}
