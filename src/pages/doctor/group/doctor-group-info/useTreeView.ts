import { onScopeDispose, ref, type Ref, shallowRef, watch } from 'vue'
import type { Size } from '@/components/common/chart/useSize'
import { useTouches } from '@/mixin/useTouches'
import { type Extent, firstScale, kept, pinched, type Point, scaledAt, stepped, type TreeView } from './treeView'

/** A thrown tree slows down and stops at this speed, in px per millisecond. */
const rest = 0.03
const slowingMs = 325
/** A finger that has rested for this long before it lifts does not throw the tree. */
const stillMs = 60

/**
 * Moves and zooms the tree by fingers and buttons. One finger can throw it, since a row may be fifty screens wide.
 * `extent` is known once the area has a size.
 */
export function useTreeView(area: Readonly<Ref<HTMLElement | null>>, size: Readonly<Ref<Size>>, extent: () => Extent) {
  const view = shallowRef<TreeView>({ x: 0, y: 0, scale: firstScale })
  const isMoving = ref(false)
  let speed: Point = { x: 0, y: 0 }
  let movedAt = 0
  let frame = 0

  const show = (next: TreeView): void => {
    view.value = kept(next, extent(), size.value)
  }

  function move(dx: number, dy: number): void {
    const { x, y, scale } = view.value
    show({ x: x + dx, y: y + dy, scale })
  }

  function glide(before: number): void {
    frame = requestAnimationFrame((now) => {
      const passed = Math.min(64, Math.max(0, now - before))
      move(speed.x * passed, speed.y * passed)
      const slower = Math.exp(-passed / slowingMs)
      speed = { x: speed.x * slower, y: speed.y * slower }
      isMoving.value = Math.hypot(speed.x, speed.y) > rest
      if (isMoving.value) glide(now)
    })
  }

  const touches = useTouches({
    onMove(dx, dy) {
      const now = performance.now()
      const passed = Math.max(1, now - movedAt)
      const share = Math.min(1, passed / stillMs) // two events close together are no throw
      speed = { x: speed.x + (dx / passed - speed.x) * share, y: speed.y + (dy / passed - speed.y) * share }
      movedAt = now
      move(dx, dy)
    },
    onPinch(factor, middle) {
      const { left = 0, top = 0 } = area.value?.getBoundingClientRect() ?? {}
      speed = { x: 0, y: 0 }
      show(scaledAt(view.value, pinched(view.value.scale, factor), { x: middle.x - left, y: middle.y - top }))
    },
    onHold(isHeld) {
      cancelAnimationFrame(frame)
      isMoving.value = isHeld
      if (isHeld) {
        speed = { x: 0, y: 0 }
        movedAt = performance.now()
      } else if (performance.now() - movedAt < stillMs && Math.hypot(speed.x, speed.y) > rest) {
        isMoving.value = true
        glide(performance.now())
      }
    },
  })

  function step(by: 1 | -1): void {
    const { y, scale } = view.value
    const middle = { x: size.value.width / 2, y: y < 0 ? size.value.height / 2 : y } // a root in sight keeps its place
    show(scaledAt(view.value, stepped(scale, by), middle))
  }

  // The root stays in the middle when the area gets its size, or another one.
  watch(size, ({ width }, before) => width && move((width - before.width) / 2, 0))
  onScopeDispose(() => cancelAnimationFrame(frame))

  return { view, isMoving, touches, move, step }
}
