import type { TeamTreeNode } from '@/api/teamMember'

/** A card of the tree. All lengths are in cards with the room around them; the root stands at 0 0. */
export interface PlacedNode {
  /** Its place among its neighbours, below that of its parent: "0/2/1". */
  key: string
  node: TeamTreeNode
  /** Of its middle. */
  x: number
  /** How many cards stand above it. */
  level: number
  isUnfolded: boolean
}

/** Puts each card above the middle of the row of its children; those of a folded card have no place. */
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

/** For a narrow area: each card below the one before it. `x` is how deep it lies. */
export function listNodes(root: TeamTreeNode, unfolded: ReadonlySet<string>): PlacedNode[] {
  const placed: PlacedNode[] = []

  function place(node: TeamTreeNode, key: string, x: number): void {
    const isUnfolded = node.children.length > 0 && unfolded.has(key)
    placed.push({ key, node, x, level: placed.length, isUnfolded })
    if (isUnfolded) for (const [index, child] of node.children.entries()) place(child, `${key}/${index}`, x + 1)
  }

  place(root, '0', 0)
  return placed
}

/** The line from which the children of a card hang, as far as it is in sight; in a list it runs down. */
interface Bar {
  key: string
  left: number
  width: number
  level: number
  height: number
}

export interface Section {
  left: number
  right: number
  top: number
  bottom: number
}

/** What of the tree has to be drawn: a team may have five hundred cards in one row. */
export function drawnIn(placed: readonly PlacedNode[], { left, right, top, bottom }: Section) {
  const isNear = ({ x, level }: PlacedNode) => x + 0.5 > left && x - 0.5 < right && level + 1 > top && level < bottom
  const byKey = new Map(placed.map((one) => [one.key, one.x]))
  const bars = placed.flatMap(({ key, node, level, isUnfolded }): Bar[] => {
    if (!isUnfolded || level + 1 < top || level + 1 > bottom) return []
    const first = Math.max(left, byKey.get(`${key}/0`) ?? 0)
    const last = Math.min(right, byKey.get(`${key}/${node.children.length - 1}`) ?? 0)
    return last > first ? [{ key, left: first, width: last - first, level: level + 1, height: 0 }] : []
  })
  return { cards: placed.filter(isNear), bars }
}

/** Gives the same of a list. */
export function listedIn(placed: readonly PlacedNode[], { top, bottom }: Pick<Section, 'top' | 'bottom'>) {
  const byKey = new Map(placed.map((one) => [one.key, one.level]))
  const bars = placed.flatMap(({ key, node, x, level, isUnfolded }): Bar[] => {
    if (!isUnfolded) return []
    const first = Math.max(top, level + 1)
    const last = Math.min(bottom, byKey.get(`${key}/${node.children.length - 1}`) ?? 0)
    return last >= first ? [{ key, left: x, width: 0, level: first, height: last - first }] : []
  })
  return { cards: placed.filter(({ level }) => level + 1 > top && level < bottom), bars }
}
