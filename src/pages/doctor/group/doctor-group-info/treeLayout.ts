import type { TeamTreeNode } from '@/api/teamMember'

/**
 * A card and its place in the tree. The unit of all lengths is one card with the room around it. The root stands at 0,
 * 0.
 */
export interface PlacedNode {
  /** The parent's key and the card's place among its neighbours: "0/2/1". */
  key: string
  node: TeamTreeNode
  /** Where the middle of the card is. */
  x: number
  /** How many cards stand above it. */
  level: number
  isUnfolded: boolean
}

/** Puts each card above the middle of the row of its children. The children of a folded card are left out. */
export function placeNodes(root: TeamTreeNode, unfolded: ReadonlySet<string>): PlacedNode[] {
  const placed: PlacedNode[] = []

  function place(node: TeamTreeNode, key: string, left: number, level: number): number {
    const isUnfolded = node.children.length > 0 && unfolded.has(key)
    const own: PlacedNode = { key, node, x: 0, level, isUnfolded }
    placed.push(own)
    let width = 0
    if (isUnfolded)
      for (const [index, child] of node.children.entries())
        width += place(child, `${key}/${index}`, left + width, level + 1)
    width ||= 1
    own.x = left + width / 2
    return width
  }

  place(root, '0', 0, 0)
  const middle = placed[0]?.x ?? 0
  for (const one of placed) one.x -= middle
  return placed
}

/** The line from which the children of a card hang, cut off at the edges of the section. */
interface Bar {
  key: string
  left: number
  width: number
  level: number
}

export interface Section {
  left: number
  right: number
  top: number
  bottom: number
}

/** The cards and lines in sight. Only they are drawn, since a team may have five hundred cards in one row. */
export function drawnIn(placed: readonly PlacedNode[], { left, right, top, bottom }: Section) {
  const isNear = ({ x, level }: PlacedNode) => x + 0.5 > left && x - 0.5 < right && level + 1 > top && level < bottom
  const byKey = new Map(placed.map((one) => [one.key, one.x]))
  const bars = placed.flatMap(({ key, node, level, isUnfolded }): Bar[] => {
    if (!isUnfolded || level + 1 < top || level + 1 > bottom) return []
    const first = Math.max(left, byKey.get(`${key}/0`) ?? 0)
    const last = Math.min(right, byKey.get(`${key}/${node.children.length - 1}`) ?? 0)
    return last > first ? [{ key, left: first, width: last - first, level: level + 1 }] : []
  })
  return { cards: placed.filter(isNear), bars }
}
