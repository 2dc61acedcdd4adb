import type { TimeChart } from './chart'
import { hourMs, type TimeRange } from './timeScale'

/** The shortest time that a chart can show. */
const shortest = 6 * hourMs

/** The time from the first reading's day to the last one's. */
export function timeSpan({ series, from, to }: TimeChart): TimeRange {
  let [first, last] = [Infinity, -Infinity]
  for (const { readings } of series) {
    for (const { at } of readings) {
      if (!Number.isFinite(at)) continue
      first = Math.min(first, at)
      last = Math.max(last, at)
    }
  }
  if (first > last) first = last = from ?? Date.now()
  const start = from ?? new Date(first).setHours(0, 0, 0, 0)
  return [start, to ?? Math.max(start, new Date(last).setHours(24, 0, 0, 0))]
}

/** The time that a chart shows at first: its last days if it can be moved, else all. */
export function openingWindow({ movableDays = Infinity }: TimeChart, whole: TimeRange): TimeRange {
  if (movableDays === Infinity) return whole
  const start = new Date(whole[1])
  start.setDate(start.getDate() - movableDays) // not in hours: a day has 23 or 25 when the clocks change
  return keepWithin([start.getTime(), whole[1]], whole)
}

/** The nearest window within the chart's time. */
export function keepWithin([from, to]: TimeRange, [first, last]: TimeRange): TimeRange {
  const length = Math.min(last - first, Math.max(shortest, to - from))
  const start = Math.max(first, Math.min(last - length, from))
  return [start, start + length]
}

/** Zooms around the middle. A factor above 1 shows more time. */
export function zoomed([from, to]: TimeRange, factor: number, whole: TimeRange): TimeRange {
  const half = ((to - from) / 2) * factor
  return keepWithin([(from + to) / 2 - half, (from + to) / 2 + half], whole)
}

/** A finger on the chart: its place, as a part of the width, and the time below it when it came. */
export interface Finger {
  x: number
  at: number
}

/** The window in which each finger still has its time below it. So one finger moves the chart, and two zoom it. */
export function windowUnder([from, to]: TimeRange, [first, second]: readonly Finger[], whole: TimeRange): TimeRange {
  if (!first) return [from, to]
  const spread = second ? (second.at - first.at) / (second.x - first.x) : NaN
  const length = spread > 0 && Number.isFinite(spread) ? spread : to - from
  const start = first.at - first.x * length
  return keepWithin([start, start + length], whole)
}
