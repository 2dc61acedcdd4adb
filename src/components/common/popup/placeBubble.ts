export interface Point {
  x: number
  y: number
}

type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

const edgePx = 8

/**
 * Where a bubble of this size stands so that all of it is in the room: above the point, or below it if there is no
 * space above, and moved to the side near an edge. `gap` is its distance to the point. `pointer` tells where along its
 * width the point lies. The results are measured from the corner of the room.
 */
export function placeBubble({ x, y }: Point, { width, height }: Pick<Box, 'width' | 'height'>, room: Box, gap: number) {
  const at = { x: x - room.left, y: y - room.top }
  const isAbove = at.y - gap - height >= edgePx
  const left = within(at.x - width / 2, edgePx, room.width - edgePx - width)
  return {
    isAbove,
    left,
    top: within(isAbove ? at.y - gap - height : at.y + gap, edgePx, room.height - edgePx - height),
    pointer: within(at.x - left, 3 * edgePx, width - 3 * edgePx),
  }
}

const within = (value: number, least: number, most: number): number => Math.max(least, Math.min(value, most))
