/*
 * Draws a time chart on a canvas with uPlot and returns a small handle to move it, to find places
 * in it and to remove it. The chart becomes lines, the lines give one value range for each side,
 * and both feed the axes, the series and the drawing hooks. uPlot itself draws only lines, grid
 * and axes; the hooks add the ground before them and the signs after them. Ranges and colours are
 * settled once, so moving the curve changes only the shown time.
 */
import UPlot from 'uplot'
import 'uplot/dist/uPlot.min.css'
import type { Measured, Reading, Scale, TimeChart } from './chart'
import { cssColor, painterFor } from './colors'
import { timeAxis, valueAxis } from './curveAxes'
import { groundOf, signsOf, thinLines } from './curveSigns'
import { type Line, lineBreaks, linesOf } from './lines'
import type { TimeRange } from './timeScale'
import type { Size } from './useSize'
import { isNumber, levelOf, valueRange } from './valueScale'

export type Curve = ReturnType<typeof drawCurve>

/** Draws readings over time into a box. */
export function drawCurve(box: HTMLElement, chart: TimeChart, { width, height, em }: Size, [min, max]: TimeRange) {
  // Colours are resolved while the plot is built. If the CSS variables change later, the curve has
  // to be drawn anew.
  const paint = painterFor(box)
  const text = { font: `${Math.round(em)}px ${getComputedStyle(box).fontFamily}`, em, paint }
  const lines = linesOf(chart)
  const isOnRight = lines.some(({ side }) => side === 'right')

  const rangeOf = (wanted: Line['side'], scale?: Scale) => {
    const readings = lines.filter(({ side }) => side === wanted).flatMap((line) => line.readings)
    // The share of the plot's height for a lane of 2.2 em. The 2.8 em taken off are the padding
    // above and the time axis below. With an em of 13 and a height of 280 that is 28.6 / 243.6,
    // about 0.12; in a low box it stops at 0.22.
    const lane = Math.min(0.22, (em * 2.2) / (height - em * 2.8))
    return valueRange(
      readings.map(({ value }) => value),
      scale,
      { lane },
    )
  }
  const ranges = { left: rangeOf('left', chart.scale), right: rangeOf('right', chart.secondScale) }

  // Times are in milliseconds, hence `ms: 1`. The `range` of x hands back what it gets, so that
  // the shown time is not rounded or widened.
  const plot = new UPlot(
    {
      width,
      height,
      ms: 1,
      padding: [em * 0.6, isOnRight ? 0 : em, 0, 0],
      legend: { show: false },
      cursor: { show: false },
      scales: {
        x: { time: false, min, max, range: (_, from, to) => [from, to] },
        left: { range: [ranges.left.min, ranges.left.max] },
        right: { range: [ranges.right.min, ranges.right.max] },
      },
      axes: [
        timeAxis(text),
        valueAxis('left', ranges.left, chart.scale, text),
        ...(isOnRight ? [valueAxis('right', ranges.right, chart.secondScale, text)] : []),
      ],
      series: [{}, ...lines.map((line) => seriesOf(line))],
      hooks: {
        drawClear: [groundOf(ranges.left, chart.scale?.bands, paint), thinLines(em)],
        draw: [signsOf(lines, ranges, em, paint)],
      },
    },
    dataOf(lines),
    box,
  )

  function seriesOf(line: Line): UPlot.Series {
    const breaks = lineBreaks(line)
    return {
      scale: line.side,
      stroke: paint(cssColor(line.color)),
      dash: line.planned ? [em * 0.5, em * 0.4] : undefined,
      points: { show: false },
      ...(line.shape === 'points' && { paths: () => null }),
      // Worked out at each drawing, since the breaks are times and their pixels move with the
      // shown range.
      gaps: (plot) => breaks.map(([from, to]) => [plot.valToPos(from, 'x', true), plot.valToPos(to, 'x', true)]),
    }
  }

  const { bbox } = plot
  return {
    show: ([from, to]: TimeRange) => plot.setScale('x', { min: from, max: to }),
    /** The time at a place in the box, as a part of the shown time: 0 at its beginning, 1 at its end. */
    partAt: (x: number) => (x * UPlot.pxRatio - bbox.left) / bbox.width,
    // Gives pixels of the box, not of the canvas: 300 on a canvas with a ratio of 2 is 150. HIGH
    // and LOW get a place through `levelOf`; a value without a level has NaN as its `y`.
    pointOf({ at, value, onSecondScale }: { at: number; value: Measured; onSecondScale?: boolean }) {
      const side = onSecondScale ? 'right' : 'left'
      return {
        x: plot.valToPos(at, 'x', true) / UPlot.pxRatio,
        y: plot.valToPos(levelOf(value, ranges[side]) ?? NaN, side, true) / UPlot.pxRatio,
      }
    },
    remove: () => plot.destroy(),
  }
}

/**
 * The readings as the chart library needs them: all times in order, then a column for each series. A series has gaps
 * where only others have readings.
 */
function dataOf(lines: readonly Line[]): UPlot.AlignedData {
  // HIGH, LOW and missing values become `undefined`, not `null`, which uPlot would take for a gap.
  // Where the line breaks is left to `gaps`.
  const valueOf = ({ value }: Reading) => (isNumber(value) ? value : undefined)
  const rows = lines.flatMap(({ readings }) => readings)
  // A single line needs no merging, but its readings must already be in order of time.
  if (lines.length === 1) return [rows.map(({ at }) => at), rows.map(valueOf)]
  rows.sort((a, b) => a.at - b.at)
  const columnOf = ({ readings }: Line) => {
    // Looks for the reading itself, not its time, as two series may have readings at the same
    // moment. 128 and 82 taken together become two rows, each filled in one column only.
    const own = new Set(readings)
    return rows.map((row) => (own.has(row) ? valueOf(row) : undefined))
  }
  return [rows.map(({ at }) => at), ...lines.map(columnOf)]
}
