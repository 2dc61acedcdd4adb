import type { TimeChart } from './chart'
import type { Frame } from './frame'
import { dayMs, hourMs, type TimeRange } from './timeScale'

/** The shortest time that a chart zooms in on. */
const shortest = 6 * hourMs

/** The days on which a movable chart opens. */
export function openingWindow({ movableDays = Infinity }: TimeChart, whole: TimeRange): TimeRange {
  return keepWithin([whole[1] - movableDays * dayMs, whole[1]], whole)
}

/** The nearest window that lies in the chart's time. */
export function keepWithin([from, to]: TimeRange, [first, last]: TimeRange): TimeRange {
  const length = Math.min(last - first, Math.max(shortest, to - from))
  const start = Math.max(first, Math.min(last - length, from))
  return [start, start + length]
}

/** A finger in the chart, and the time on which it was put. */
export interface Finger {
  x: number
  at: number
}

/** The window in which every finger still rests on its time: one moves the chart, two zoom it. */
export function windowUnder(
  { left, width, x: [from, to] }: Frame,
  [first, second]: readonly Finger[],
  whole: TimeRange,
): TimeRange {
  if (!first) return [from, to]
  const spread = second ? (second.at - first.at) / (second.x - first.x) : NaN
  const perPixel = spread > 0 && Number.isFinite(spread) ? spread : (to - from) / width
  const start = first.at - (first.x - left) * perPixel
  return keepWithin([start, start + width * perPixel], whole)
}

/** Around its middle; a factor above 1 shows more time. */
export function zoomed([from, to]: TimeRange, factor: number, whole: TimeRange): TimeRange {
  const middle = (from + to) / 2
  const half = ((to - from) / 2) * factor
  return keepWithin([middle - half, middle + half], whole)
}
