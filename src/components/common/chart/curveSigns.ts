import UPlot from 'uplot'
import type { Band, Mark, Reading } from './chart'
import { cssColor } from './colors'
import type { Line } from './lines'
import { shapeOf, shapePaths } from './marks'
import { levelOf, type ValueRange } from './valueScale'

/** If there are more readings than this, their signs are drawn smaller. */
const few = 40
/** If there are more readings than this, only those that are too high, too low or somebody else's keep their shape. */
const crowd = 250

const countOf = ({ series: [x] }: UPlot): number => (x?.idxs ? x.idxs[1] - x.idxs[0] + 1 : 0)

/** In a crowd the lines are thin and pale, else they would hide the readings. */
export const thinLines = (em: number) => (plot: UPlot) => {
  const style = countOf(plot) > crowd ? { width: 1, alpha: 0.4 } : { width: em * 0.15, alpha: 1 }
  for (const series of plot.series) Object.assign(series, style)
}

/**
 * The place of the first reading from this time on. The search is quick, since a moving curve must not wait for years
 * that are out of sight.
 */
function placeOf(readings: readonly Reading[], time: number): number {
  let [first, end] = [0, readings.length]
  while (first < end) {
    const middle = (first + end) >> 1
    if ((readings[middle]?.at ?? Infinity) < time) first = middle + 1
    else end = middle
  }
  return first
}

/** The lowest values are drawn last, so that no other sign covers them: they are the most urgent. */
const drawingOrder: readonly (Mark | undefined)[] = [undefined, 'normal', 'high', 'low']

/** Draws the signs of the readings above their lines. */
export function signsOf(
  lines: readonly Line[],
  ranges: Record<Line['side'], ValueRange>,
  em: number,
  paint: (color: string) => string,
) {
  const card = paint('var(--color-card)')
  const groups = drawingOrder.flatMap((mark) =>
    lines.map((line) => {
      const color = paint(cssColor(mark ?? line.color))
      const shape = shapeOf(mark, line.order, line)
      return {
        keepsShape: ['up', 'down', 'cross'].includes(shape),
        side: line.side,
        path: new Path2D(shapePaths[shape]),
        fill: line.planned ? card : color,
        rim: line.planned ? color : card,
        readings: line.readings.filter((reading) => reading.mark === mark),
      }
    }),
  )
  const speck = new Path2D(shapePaths.square)

  return (plot: UPlot) => {
    const { ctx, scales, valToPos } = plot
    const { min: from = 0, max: to = 0 } = scales.x ?? {}
    const count = countOf(plot)
    ctx.save()
    ctx.lineWidth = 3
    for (const { keepsShape, side, path, fill, rim, readings } of groups) {
      const size = UPlot.pxRatio * (count > crowd ? (keepsShape ? 7 : 4) : em * (count > few ? 0.7 : 1))
      const taken = new Set<number>()
      ctx.fillStyle = fill
      ctx.strokeStyle = rim
      for (const { at, value } of readings.slice(placeOf(readings, from))) {
        if (at > to) break
        const [x, y] = [valToPos(at, 'x', true), valToPos(levelOf(value, ranges[side]) ?? NaN, side, true)]
        const place = Math.floor(x / size) * 4096 + Math.floor(y / size)
        if (count > crowd && taken.has(place)) continue // another sign is there already
        taken.add(place)
        ctx.setTransform(size / 16, 0, 0, size / 16, x - size / 2, y - size / 2)
        if (count <= crowd) ctx.stroke(path)
        ctx.fill(count > crowd && !keepsShape ? speck : path)
      }
    }
    ctx.restore()
  }
}

/** Draws target ranges, thresholds and the lanes of HIGH and LOW below everything else. */
export function groundOf(
  { from, to, min, max }: ValueRange,
  bands: readonly Band[] = [],
  paint: (color: string) => string,
) {
  const ground = paint('var(--color-ground)')
  const areas = [
    { low: min, high: from, fill: ground, rim: ground },
    { low: to, high: max, fill: ground, rim: ground },
    ...bands.map((band) => ({
      low: band.from ?? from,
      high: band.to ?? to,
      fill: paint(cssColor(band.color ?? 'normal', 'tint')),
      rim: paint(cssColor(band.color ?? 'normal')),
    })),
  ]
  return ({ ctx, bbox, valToPos }: UPlot) => {
    ctx.save()
    ctx.lineWidth = UPlot.pxRatio
    for (const { low, high, fill, rim } of areas) {
      const top = Math.round(valToPos(high, 'left', true))
      const height = Math.round(valToPos(low, 'left', true)) - top
      ctx.fillStyle = fill
      ctx.strokeStyle = rim
      ctx.fillRect(bbox.left, top, bbox.width, height)
      ctx.strokeRect(bbox.left, top, bbox.width, height)
    }
    ctx.restore()
  }
}
