/*
 * Describes the axes of the curve for uPlot, with ticks and texts that are chosen here and not by
 * the library. The value axis is settled when it is created, while the time axis picks its ticks
 * again whenever the shown range changes. Sizes follow the em of the text.
 */
import UPlot from 'uplot'
import type { Scale } from './chart'
import { textWidth } from './textWidth'
import { timeTicks } from './timeScale'
import { isNumber, plainNumber, type ValueRange } from './valueScale'

interface Text {
  font: string
  em: number
  paint(color: string): string
}

/** Half the width of "2024年". This text may stand below the very beginning of the axis. */
const halfDate = 1.7

export function valueAxis(
  side: 'left' | 'right',
  { ticks, HIGH, LOW }: ValueRange,
  { format = plainNumber, hidden }: Scale = {},
  { font, em, paint }: Text,
): UPlot.Axis {
  // The ticks come first, so an index from `ticks.length` on means HIGH or LOW. The grid relies on
  // this order to draw no line for them.
  const values = [...ticks, HIGH, LOW].filter(isNumber)
  const texts = values.map((value) => (value === HIGH ? 'HIGH' : value === LOW ? 'LOW' : format(value)))
  return {
    font,
    stroke: paint('var(--color-text-2)'),
    scale: side,
    side: side === 'left' ? 3 : 1,
    show: !hidden,
    size: Math.max(side === 'left' ? halfDate * em : 0, ...texts.map((text) => textWidth(text, em) + em * 0.6)),
    gap: em * 0.5,
    splits: () => values,
    values: () => texts,
    grid: {
      show: side === 'left',
      stroke: paint('var(--color-line)'),
      width: 1,
      filter: () => values.map((value, index) => (index < ticks.length ? value : null)),
    },
    ticks: { show: false },
  }
}

export function timeAxis({ font, em, paint }: Text): UPlot.Axis {
  const strong = { show: true, stroke: paint('var(--color-line-strong)'), width: 1 }
  // Filled by `splits` and read by `values`, which uPlot calls afterwards, so that places and
  // texts match.
  let ticks: ReturnType<typeof timeTicks> = []
  return {
    font,
    stroke: paint('var(--color-text-2)'),
    size: em * 2.2,
    gap: em * 0.3,
    splits({ bbox }, _, from, to) {
      ticks = timeTicks([from, to], Math.floor(bbox.width / UPlot.pxRatio / (em * 4.6)))
      return ticks.map(({ at }) => at)
    },
    values({ width, valToPos }) {
      // The text is centred on its tick. If its right half would pass the edge of the canvas, the
      // tick stays without a text.
      const endOf = (at: number, label: string) => valToPos(at, 'x', true) / UPlot.pxRatio + textWidth(label, em) / 2
      return ticks.map(({ at, label }) => (endOf(at, label) < width ? label : null))
    },
    grid: { stroke: paint('var(--color-line)'), width: 1, dash: [4, 4] },
    ticks: { ...strong, size: em * 0.4 },
    border: strong,
  }
}
