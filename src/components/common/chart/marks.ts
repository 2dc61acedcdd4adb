import type { Band, CategorySeries, Chart, ChartColor, Mark, Scale, Series, TimeSeries } from './chart'
import { numberText } from './valueScale'

/**
 * The shapes of points. Each series and each mark has a shape besides its colour, for people who cannot tell the colours
 * apart.
 */
export type Shape = 'up' | 'down' | 'circle' | 'square' | 'diamond' | 'cross'

/** SVG paths in a box of 16 by 16. */
export const shapePaths: Record<Shape, string> = {
  up: 'M8 2 15 14 1 14Z',
  down: 'M8 14 15 2 1 2Z',
  circle: 'M2 8a6 6 0 1 0 12 0a6 6 0 1 0-12 0Z',
  square: 'M2.5 2.5h11v11h-11Z',
  diamond: 'M8 1 15 8 8 15 1 8Z',
  cross: 'M4 1 8 5 12 1 15 4 11 8 15 12 12 15 8 11 4 15 1 12 5 8 1 4Z',
}

const marks: readonly Mark[] = ['high', 'normal', 'low']
export const markNames: Record<Mark, string> = { high: '偏高', normal: '正常', low: '偏低' }
const markShapes: Record<Mark, Shape> = { high: 'up', normal: 'circle', low: 'down' }
const seriesShapes: readonly Shape[] = ['circle', 'square', 'diamond']

const isMark = (color: ChartColor | undefined): color is Mark => !!color && color in markShapes

/**
 * The shape of a point: that of its mark, or else that of its series. A series with a mark's colour has the mark's
 * shape too.
 */
export function shapeOf(mark: Mark | undefined, order: number, { color, sign }: Pick<Series, 'color' | 'sign'>): Shape {
  if (mark) return markShapes[mark]
  if (sign) return sign
  return isMark(color) ? markShapes[color] : (seriesShapes[order % seriesShapes.length] ?? 'circle')
}

/** Colours for series without one of their own. None of them can be taken for "high" or "low". */
const palette = ['theme', 'info', '#8d6cc2', '#2b9c96', '#c0749a', '#8a7a4e', '#6b7f94', '#a4b84a'] as const

export function colorOf(color: ChartColor | undefined, index: number): ChartColor {
  return color ?? palette[index % palette.length] ?? 'theme'
}

/** An entry of the legend. */
export interface Key {
  name: string
  color: ChartColor
  shape?: Shape
  line?: boolean
  planned?: boolean
}

export function legendOf(chart: Chart): Key[] {
  if (chart.kind === 'radar') {
    return chart.series.map(({ name, color }, index) => ({ name, color: colorOf(color, index), shape: 'square' }))
  }
  if (chart.kind !== 'time' && chart.kind !== 'category') return []
  const used = new Set(chart.series.flatMap(marksOf))
  return [
    ...chart.series.map(seriesKey),
    ...marks
      .filter((mark) => used.has(mark))
      .map((mark) => ({ name: markNames[mark], color: mark, shape: markShapes[mark] })),
    ...(chart.scale?.bands ?? []).flatMap((band) => bandKey(band, chart.scale)),
  ]
}

/** The legend's entry for a band. It has the band's numbers, so that nobody has to read them from the scale. */
function bandKey({ label, from, to, color = 'normal' }: Band, scale: Scale = {}): Key[] {
  if (!label) return []
  const [low, high] = [from, to].map((end) => (end === undefined ? '' : numberText(end, scale)))
  if (from === to) return [{ name: `${label} ${low}`, color, line: true }]
  return [{ name: `${label} ${low}–${high}`, color, shape: 'square', planned: true }]
}

function seriesKey(series: TimeSeries | CategorySeries, index: number): Key {
  const { name, color, planned, shape = 'line' } = series
  const isMarked = marksOf(series).some(Boolean)
  if (shape === 'columns') return { name, planned, color: isMarked ? 'rest' : colorOf(color, index), shape: 'square' }
  return {
    name,
    planned,
    color: colorOf(color, index),
    line: shape === 'line',
    shape: isMarked ? undefined : shapeOf(undefined, index, series),
  }
}

function marksOf(series: TimeSeries | CategorySeries): readonly (Mark | undefined)[] {
  if ('readings' in series) return series.readings.map(({ mark }) => mark)
  return 'marks' in series ? (series.marks ?? []) : []
}
