export interface Point {
  x: number
  y: number
}

type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

const edgePx = 8

/**
 * Where a bubble of this size stands in a room so that the whole of it is seen: above the point, below it where there is
 * no space above, and moved to the side near an edge. It keeps a gap to the point; `pointer` says where along its width
 * the point lies. All but the point is measured from the corner of the room.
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
