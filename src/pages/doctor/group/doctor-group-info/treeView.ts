/** Where the tree lies in its area: the middle of the root's upper edge, in px, and how large it is. */
export interface TreeView {
  x: number
  y: number
  scale: number
}

export interface Point {
  x: number
  y: number
}

const buttonStep = 0.2
const buttonMost = 4
const pinchMost = 5
const least = 0.3

export const firstScale = 0.5

export const pinched = (scale: number, factor: number): number => Math.min(pinchMost, Math.max(least, scale * factor))

/** The scale after a tap on a zoom button. The buttons enlarge the tree to fourfold at most. */
export const stepped = (scale: number, by: 1 | -1): number =>
  Number(Math.min(by > 0 ? buttonMost : pinchMost, Math.max(least, scale + by * buttonStep)).toFixed(4))

/** Changes the scale. What lies at the given point stays there. */
export function scaledAt(view: TreeView, scale: number, { x, y }: Point): TreeView {
  const grown = scale / view.scale
  return { x: x + (view.x - x) * grown, y: y + (view.y - y) * grown, scale }
}

/** How far the tree reaches from the root, in px at its natural size. */
export interface Extent {
  left: number
  right: number
  height: number
}

/** Keeps some of the tree in the middle of its area, so that nobody loses it. */
export function kept({ x, y, scale }: TreeView, tree: Extent, area: { width: number; height: number }): TreeView {
  const within = (value: number, from: number, to: number) => Math.min(to, Math.max(from, value))
  const [across, down] = [area.width / 2, area.height / 2]
  return {
    x: within(x, across - tree.right * scale, across - tree.left * scale),
    y: within(y, Math.min(0, down - tree.height * scale), down),
    scale,
  }
}
