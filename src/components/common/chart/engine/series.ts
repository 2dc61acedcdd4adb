import type { BarSeriesOption, LineSeriesOption, ScatterSeriesOption } from 'echarts/charts'
import type { CategoryChart, CategorySeries, ChartColor, Mark, RowChart, TimeSeries } from '../chart'
import { textWidth, yOf, type Extent, type Frame } from '../frame'
import { inOrder, linePoints, thinned, uncovered, within, type Point } from '../lines'
import { ink, paint, tint, type Look } from '../look'
import { colorOf, shapeOf, type Shape } from '../marks'
import { isNumber, levelOf, plainNumber } from '../valueScale'

export type SeriesOption = LineSeriesOption | BarSeriesOption | ScatterSeriesOption

/** More points than these stand so close that they are drawn smaller and without a rim. */
const few = 40
/** From this many points on, only those that are too high or too low keep their shape. */
const crowd = 250
/** The size of a point in a crowd, in pixels: a speck, or a shape that can still be told from one. */
const crowdSize = (mark: Mark | undefined): number => (mark === 'high' || mark === 'low' ? 6 : 3)

/** Where points cover each other, the lowest values stay in sight: they are the most urgent. */
const drawingOrder: readonly (Mark | undefined)[] = [undefined, 'normal', 'high', 'low']

/** Prepares what stays the same while the chart is moved, and gives what draws the part that is seen. */
export function timeSeries(
  series: TimeSeries,
  order: number,
  { values, secondValues }: Extent,
  look: Look,
): (frame: Frame) => SeriesOption[] {
  const readings = inOrder(series.readings)
  const range = (series.onSecondScale && secondValues) || values
  const line = series.shape === 'points' ? [] : linePoints(readings, series.gapHours ?? 36)
  const dots = drawingOrder
    .map((mark) => ({
      mark,
      points: readings
        .filter((reading) => reading.mark === mark)
        .map(({ at, value }): Point => [at, levelOf(value, range)]),
    }))
    .filter(({ points }) => points.length)
  let styledFor: boolean[] = []
  return ({ x, width, height }) => {
    const seenLine = within(line, x, 1)
    const seenDots = dots.map(({ mark, points }) => ({ mark, points: within(points, x) }))
    const count = seenDots.reduce((sum, { points }) => sum + points.length, 0)
    const isThin = count > width
    const pixelMs = (x[1] - x[0]) / width
    const pixelValue = (range.max - range.min) / height
    const drawn: SeriesOption[] = [
      lineOption(series, order, isThin ? thinned(seenLine, pixelMs) : seenLine, count, look),
      ...seenDots.map(({ mark, points }) => {
        const apart =
          count > crowd ? uncovered(points, pixelMs * crowdSize(mark), pixelValue * crowdSize(mark)) : points
        return dotsOption(series, order, mark, apart, count, look)
      }),
    ]
    const density = [count > few, count > crowd]
    const isStyled = density.every((is, at) => is === styledFor[at])
    styledFor = density
    return isStyled ? drawn.map(({ type, id, data }) => ({ type, id, data }) as SeriesOption) : drawn
  }
}

/** As numbers in a row, which the library takes as they are; a list of pairs it would copy one by one in every frame. */
function flat(points: readonly Point[]): { dimensions: string[]; data: never } {
  const numbers = new Float64Array(2 * points.length)
  for (const [index, [x, y]] of points.entries()) {
    numbers[2 * index] = x
    numbers[2 * index + 1] = y ?? NaN
  }
  return { dimensions: ['x', 'y'], data: numbers as never }
}

/** Among hundreds of points the line steps back: joined so closely it would hide them. */
function lineOption(
  series: TimeSeries | CategorySeries,
  order: number,
  data: readonly Point[],
  count: number,
  look: Look,
): LineSeriesOption {
  return {
    type: 'line',
    id: `line ${order}`,
    yAxisIndex: series.onSecondScale ? 1 : 0,
    silent: true,
    showSymbol: false,
    ...flat(data),
    lineStyle: {
      color: paint(look, colorOf(series.color, order)),
      width: count > crowd ? 1 : look.em * 0.15,
      opacity: count > crowd ? 0.4 : 1,
      type: series.planned ? 'dashed' : 'solid',
    },
  }
}

/** All points of one mark as one path: thousands of them move smoothly. They shrink where they stand close. */
function dotsOption(
  series: TimeSeries | CategorySeries,
  order: number,
  mark: Mark | undefined,
  data: readonly Point[],
  count: number,
  look: Look,
): ScatterSeriesOption {
  const color = paint(look, mark ?? colorOf(series.color, order))
  const size = count > crowd ? crowdSize(mark) / 1.25 : look.em * (count > few ? 0.5 : 0.8)
  return {
    type: 'scatter',
    id: `dots ${order} ${mark ?? ''}`,
    yAxisIndex: series.onSecondScale ? 1 : 0,
    silent: true,
    z: 4,
    large: true,
    largeThreshold: 1,
    ...flat(data),
    ...symbolOf(shapeOf(mark, order, series), size),
    itemStyle: series.planned
      ? { opacity: 1, color: look.token('card'), borderColor: color, borderWidth: look.em * 0.12 }
      : { opacity: 1, color, borderColor: look.token('card'), borderWidth: count > few ? 0 : look.em * 0.08 },
  }
}

/** A triangle of negative height points down. */
function symbolOf(shape: Shape, size: number): { symbol: string; symbolSize: number | number[] } {
  switch (shape) {
    case 'up':
      return { symbol: 'triangle', symbolSize: [size * 1.25, size * 1.1] }
    case 'down':
      return { symbol: 'triangle', symbolSize: [size * 1.25, size * -1.1] }
    case 'square':
      return { symbol: 'rect', symbolSize: size * 0.9 }
    case 'diamond':
      return { symbol: 'diamond', symbolSize: size * 1.2 }
    case 'circle':
      return { symbol: 'circle', symbolSize: size }
  }
}

export function categorySeries(chart: CategoryChart, frame: Frame, look: Look): SeriesOption[] {
  const allTexts = textsOf(chart, frame.width / Math.max(1, chart.categories.length), look)
  return chart.series.flatMap((series, order): SeriesOption[] => {
    if (series.shape === 'points') {
      const points = series.points.map(([at, value]): Point => [at, value])
      return [dotsOption(series, order, undefined, points, points.length, look)]
    }
    const texts = allTexts[order]
    if (series.shape === 'columns') return [columnsOption(series, order, texts, look)]
    const points = series.values.map((value, index): Point => [index, value])
    const dots = dotsOption(series, order, undefined, points, points.length, look)
    return [
      lineOption(series, order, points, points.length, look),
      texts
        ? {
            ...dots,
            large: false,
            data: points.map(([index, value]) => ({
              value: [index, value ?? '-'],
              label: { position: textSide(chart, order, index, frame, look) },
            })),
            label: {
              ...valueStyle(look, colorOf(series.color, order)),
              formatter: ({ dataIndex }) => texts[dataIndex] ?? '',
            },
          }
        : dots,
    ]
  })
}

/** The texts at the values of each series, unless any would run into its neighbours: a tap tells them all the same. */
function textsOf({ series }: CategoryChart, place: number, look: Look): (string[] | undefined)[] {
  const texts = series.map((one) => {
    const { label, values } = one.shape === 'points' ? {} : one
    return label && values?.map((value) => (isNumber(value) ? label(value) : ''))
  })
  return texts.flat().every((text = '') => textWidth(text, look.em * 1.08) <= place) ? texts : []
}

/**
 * Of several lines the highest has its texts above it, the lowest below, where they do not cover the categories, and those
 * between beside their points.
 */
function textSide(
  { series }: CategoryChart,
  order: number,
  index: number,
  frame: Frame,
  look: Look,
): 'top' | 'bottom' | 'right' {
  const ranking = series
    .map((one, place) => ({
      place,
      onSecondScale: one.onSecondScale,
      value: one.shape === 'line' ? (one.values[index] ?? null) : null,
    }))
    .filter(({ value }) => isNumber(value))
    .sort((a, b) => Number(b.value) - Number(a.value))
  const lowest = ranking.at(-1)
  if (ranking[0]?.place === order) return 'top'
  if (lowest?.place !== order) return 'right'
  const room = frame.top + frame.height - yOf(frame, lowest.value, lowest.onSecondScale)
  return room > look.em * 1.4 ? 'bottom' : 'top'
}

function columnsOption(
  { values, marks: given = [], color, touching, planned, onSecondScale }: CategorySeries & { shape: 'columns' },
  order: number,
  texts: readonly string[] | undefined,
  look: Look,
): BarSeriesOption {
  const colorAt = (index: number): ChartColor => given[index] ?? colorOf(color, order)
  return {
    type: 'bar',
    id: `columns ${order}`,
    yAxisIndex: onSecondScale ? 1 : 0,
    silent: true,
    barGap: '12%',
    barCategoryGap: touching ? 0 : '36%',
    barMaxWidth: touching ? undefined : look.em * 3,
    data: values.map((value, index) => ({
      value: value ?? '-',
      itemStyle: { color: (planned ? tint : paint)(look, colorAt(index)), borderColor: paint(look, colorAt(index)) },
      label: { color: ink(look, colorAt(index)) },
    })),
    itemStyle: {
      borderRadius: touching ? 0 : [look.em * 0.25, look.em * 0.25, 0, 0],
      borderWidth: planned ? 1.5 : 0,
      borderType: 'dashed',
    },
    label: texts && {
      ...valueStyle(look, 'rest'),
      position: 'top',
      formatter: ({ dataIndex }) => [signs[given[dataIndex] ?? 'normal'], texts[dataIndex]].filter(Boolean).join('\n'),
    },
  }
}

/** Above a column's value: its colour alone would not tell everyone. */
const signs: Record<Mark, string> = { high: '▲', normal: '', low: '▼' }

function valueStyle(look: Look, color: ChartColor) {
  return {
    show: true,
    color: ink(look, color),
    fontSize: look.em * 1.08,
    fontWeight: 'bold' as const,
    fontFamily: look.font,
    textBorderColor: look.token('card'),
    textBorderWidth: 3,
  }
}

/** Lying columns with their texts below them. */
export function rowSeries(
  { rows, label = ({ name, value }) => `${name} ${plainNumber(value)}` }: RowChart,
  look: Look,
): BarSeriesOption {
  const thick = look.em * 1.1
  const texts = rows.map(label)
  return {
    type: 'bar',
    silent: true,
    barWidth: thick,
    showBackground: true,
    backgroundStyle: { color: look.token('ground'), borderRadius: thick / 2 },
    data: rows.map(({ value, color = 'theme' }) => ({
      value,
      itemStyle: { color: paint(look, color), borderRadius: thick / 2 },
    })),
    label: {
      ...valueStyle(look, 'rest'),
      position: [0, thick * 1.35],
      formatter: ({ dataIndex }) => texts[dataIndex] ?? '',
    },
  }
}
