import type { Reading } from './chart'
import { hourMs, type TimeRange } from './timeScale'
import { isMeasured, isNumber } from './valueScale'

export type Point = [x: number, y: number | null]

/** The readings that can be drawn, oldest first. */
export function inOrder(readings: readonly Reading[]): Reading[] {
  return readings.filter(({ at, value }) => Number.isFinite(at) && isMeasured(value)).sort((a, b) => a.at - b.at)
}

/**
 * The line through readings in their order: straight from one to the next, and broken where nothing was measured for long
 * or where a reading lay beyond the device's limits, since the line would pass through values that nobody had.
 */
export function linePoints(readings: readonly Reading[], gapHours: number): Point[] {
  const points: Point[] = []
  let before = -Infinity
  for (const { at, value } of readings) {
    if (at - before > gapHours * hourMs && points.length) points.push([before, null])
    points.push([at, isNumber(value) ? value : null])
    before = at
  }
  return points
}

/** The part of a line that a range shows, with what leads into it from outside. */
export function within(points: readonly Point[], [from, to]: TimeRange, around = 0): Point[] {
  const first = firstAt(points, from)
  const end = firstAt(points, to + 1)
  return points.slice(Math.max(0, first - around), end + around)
}

/** The place of the first point at or after a time. */
function firstAt(points: readonly Point[], time: number): number {
  let [low, high] = [0, points.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if ((points[middle]?.[0] ?? Infinity) < time) low = middle + 1
    else high = middle
  }
  return low
}

/**
 * A line with so many points that several share a column of pixels, told by the first, lowest, highest and last of
 * each column: it looks the same, and no extreme is lost.
 */
export function thinned(points: readonly Point[], columnMs: number): readonly Point[] {
  const kept: Point[] = []
  let column: Point[] = []
  const close = (): void => {
    const byValue = [...column].sort((a, b) => Number(a[1]) - Number(b[1]))
    const telling = new Set([column[0], byValue[0], byValue.at(-1), column.at(-1)])
    kept.push(...column.filter((point) => telling.has(point)))
    column = []
  }
  for (const point of points) {
    const [x, y] = point
    const isNext = Math.floor(x / columnMs) !== Math.floor((column[0]?.[0] ?? x) / columnMs)
    if (isNext || y === null) close()
    if (y === null) kept.push(point)
    else column.push(point)
  }
  close()
  return kept
}

/** One of the points that would cover each other, given the size of a drawn point in both directions. */
export function uncovered(points: readonly Point[], sizeMs: number, sizeValue: number): readonly Point[] {
  const taken = new Set<number>()
  return points.filter(([x, y]) => {
    const place = Math.floor(x / sizeMs) * 4096 + Math.floor(Number(y) / sizeValue)
    return !taken.has(place) && taken.add(place)
  })
}
