interface Finger {
  x: number
  y: number
  /** Where it came down. */
  from: { x: number; y: number }
}

interface Gestures {
  /** In px. */
  onMove(dx: number, dy: number): void
  /** How much wider the fingers stand, and their middle in the window. */
  onPinch(factor: number, middle: { x: number; y: number }): void
  /** The first finger has come, or the last one has gone. */
  onHold?(isHeld: boolean): void
}

/** How far a finger that only taps may move, in px. */
const tremble = 8

/**
 * One finger moves, two fingers zoom and move. Gives the listeners of the area, whose content can still be tapped: a finger that
 * has moved taps nothing.
 */
export function useTouches({ onMove, onPinch, onHold }: Gestures) {
  const fingers = new Map<number, Finger>()

  function pointerdown({ pointerId, clientX: x, clientY: y }: PointerEvent): void {
    if (fingers.size === 2) return
    fingers.set(pointerId, { x, y, from: { x, y } })
    if (fingers.size === 1) onHold?.(true)
  }

  function pointermove({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent): void {
    const finger = fingers.get(pointerId)
    if (!finger) return
    const area = currentTarget as Element
    const isTap = fingers.size === 1 && Math.hypot(x - finger.from.x, y - finger.from.y) <= tremble
    if (!isTap && !area.hasPointerCapture(pointerId)) area.setPointerCapture(pointerId)
    const before = spread([...fingers.values()])
    Object.assign(finger, { x, y })
    const after = spread([...fingers.values()])
    onMove(after.middle.x - before.middle.x, after.middle.y - before.middle.y)
    if (before.distance) onPinch(after.distance / before.distance, after.middle)
  }

  function end({ pointerId }: PointerEvent): void {
    if (fingers.delete(pointerId) && !fingers.size) onHold?.(false)
  }

  return { pointerdown, pointermove, pointerup: end, pointercancel: end }
}

function spread([first = { x: 0, y: 0 }, second = first]: { x: number; y: number }[]) {
  return {
    middle: { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 },
    distance: Math.hypot(first.x - second.x, first.y - second.y),
  }
}
