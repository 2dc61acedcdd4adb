import type { Chart } from './chart'
import { atX, xOf, yOf, type Frame, type Size } from './frame'
import { middleOf, sliceAt } from './ring'
import type { Entry, Spot } from './spots'

/** How near to a reading a finger must come, in pixels. */
const reach = 28

/** What a finger means: the slice or category that it touches, or the reading next to it. */
export function spotAt(
  chart: Chart,
  spots: readonly Spot[],
  frame: Frame | undefined,
  size: Size,
  x: number,
  y: number,
): Spot | undefined {
  if (chart.kind === 'ring' || chart.kind === 'pie') {
    const slice = sliceAt(chart, size, x, y)
    return spots.find(({ at }) => at === slice)
  }
  if (!frame) return undefined
  if (chart.kind === 'category') {
    const place = Math.round(atX(frame, x))
    return spots.find(({ at }) => at === place)
  }
  let nearest: Spot | undefined
  let least = Infinity
  for (const spot of spots) {
    const aside = Math.abs(xOf(frame, spot.at) - x)
    if (aside > reach || spot.at < frame.x[0] || spot.at > frame.x[1]) continue
    // Fingers aim at a time more than at a height.
    const distance = aside + (heightDistance(spot, frame, y) / frame.height) * reach
    if (distance < least) [nearest, least] = [spot, distance]
  }
  return nearest
}

function heightDistance(spot: Spot, frame: Frame, y: number): number {
  return Math.min(...spot.entries.map((entry) => distanceTo(entry, frame, y)))
}

const distanceTo = ({ value, onSecondScale }: Entry, frame: Frame, y: number): number =>
  Math.abs(yOf(frame, value, onSecondScale) - y)

/** Of several values at one time the one next to a finger. */
export function entryAt({ entries }: Spot, frame: Frame | undefined, y: number): Entry | undefined {
  return frame ? [...entries].sort((a, b) => distanceTo(a, frame, y) - distanceTo(b, frame, y))[0] : entries[0]
}

/** Where the bubble of a spot points: its highest value, or the middle of its slice. */
export function pointOf(
  chart: Chart,
  { at, entries }: Spot,
  frame: Frame | undefined,
  size: Size,
): { x: number; y: number } {
  if (chart.kind === 'ring' || chart.kind === 'pie') return middleOf(chart, size, at)
  if (!frame) return { x: size.width / 2, y: size.height / 2 }
  return {
    x: xOf(frame, at),
    y: Math.min(...entries.map(({ value, onSecondScale }) => yOf(frame, value, onSecondScale))),
  }
}
