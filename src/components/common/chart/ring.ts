import type { ShareChart, Slice } from './chart'
import { textWidth, type Size } from './frame'

export interface Ring {
  x: number
  y: number
  outer: number
  inner: number
}

/** Where a ring or pie stands in its box; the texts beside its slices have room, and may break if they are long. */
export function ringOf({ kind, label, slices }: ShareChart, { width, height, em }: Size): Ring {
  const texts = label ? slices.filter(({ color }) => color !== 'rest').flatMap((slice) => label(slice).split('\n')) : []
  const room = Math.min(width * 0.3, Math.max(0, ...texts.map((text) => textWidth(text, em))) * 1.1 + em * 2.5)
  const outer = label ? Math.min(width / 2 - room, height * 0.38) : Math.min(width, height) * 0.48
  return { x: width / 2, y: height / 2, outer, inner: kind === 'ring' ? outer * 0.72 : 0 }
}

/** Slices as parts of one turn, clockwise from the top. Without anything to share there are none. */
export function sharesOf(slices: readonly Slice[]): { start: number; end: number }[] {
  const sizes = slices.map(({ value }) => (value > 0 ? value : 0))
  const sum = sizes.reduce((total, size) => total + size, 0)
  let end = 0
  return sum ? sizes.map((size) => ({ start: end, end: (end += size / sum) })) : []
}

/** The slice under a finger, `undefined` beside the ring. */
export function sliceAt(chart: ShareChart, size: Size, x: number, y: number): number | undefined {
  const ring = ringOf(chart, size)
  const distance = Math.hypot(x - ring.x, y - ring.y)
  const slack = 12
  if (distance > ring.outer + slack || distance < ring.inner - slack) return undefined
  const turn = (Math.atan2(x - ring.x, ring.y - y) / (2 * Math.PI) + 1) % 1
  const found = sharesOf(chart.slices).findIndex(({ start, end }) => turn >= start && turn < end)
  return found < 0 || chart.slices[found]?.color === 'rest' ? undefined : found
}

/** The middle of a slice, where its bubble points. */
export function middleOf(chart: ShareChart, size: Size, index: number): { x: number; y: number } {
  const { x, y, outer, inner } = ringOf(chart, size)
  const { start, end } = sharesOf(chart.slices)[index] ?? { start: 0, end: 0 }
  const angle = (start + end) * Math.PI
  const distance = (outer + (inner || outer * 0.4)) / 2
  return { x: x + Math.sin(angle) * distance, y: y - Math.cos(angle) * distance }
}
