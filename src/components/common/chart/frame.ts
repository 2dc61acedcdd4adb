import type { CategoryChart, Measured, Scale, TimeChart } from './chart'
import type { TimeRange } from './timeScale'
import { levelOf, plainNumber, valueRange, type ValueRange } from './valueScale'

/** What stays as it is while the chart is moved. */
export interface Extent {
  /** Milliseconds, or half a place around the places of the categories. */
  x: TimeRange
  values: ValueRange
  secondValues?: ValueRange
}

/** Where a chart with axes stands in its box, in pixels. */
export interface Frame extends Extent {
  left: number
  right: number
  top: number
  width: number
  height: number
}

/** A box in pixels. */
export interface Size {
  width: number
  height: number
  /** The size of small text. */
  em: number
}

export function extentOf(chart: TimeChart | CategoryChart, size: Size): Extent {
  const x: TimeRange = chart.kind === 'time' ? timeSpan(chart) : [-0.5, Math.max(1, chart.categories.length) - 0.5]
  const { top, bottom } = margins(chart, size)
  const lane = Math.min(0.22, (size.em * 2.2) / Math.max(1, size.height - top - bottom))
  const rangeOf = (series: readonly Series[], scale: Scale | undefined): ValueRange => {
    const fromZero = series.some(({ shape }) => shape === 'columns')
    return valueRange(
      series.flatMap((one) => valuesOf(one, x)),
      scale,
      { fromZero, lane },
    )
  }
  const second = chart.series.filter(({ onSecondScale }) => onSecondScale)
  return {
    x,
    values: rangeOf(
      chart.series.filter(({ onSecondScale }) => !onSecondScale),
      chart.scale,
    ),
    secondValues: second.length ? rangeOf(second, chart.secondScale) : undefined,
  }
}

type Series = (TimeChart | CategoryChart)['series'][number]

function valuesOf(series: Series, [from, to]: TimeRange): readonly Measured[] {
  if ('readings' in series) return series.readings.filter(({ at }) => at >= from && at <= to).map(({ value }) => value)
  return series.shape === 'points' ? series.points.map(([, value]) => value) : series.values
}

/** The days from the first reading to the last. */
export function timeSpan({ series, from, to }: TimeChart): TimeRange {
  let [first, last] = [Infinity, -Infinity]
  for (const { at } of series.flatMap(({ readings }) => readings)) {
    if (!Number.isFinite(at)) continue
    first = Math.min(first, at)
    last = Math.max(last, at)
  }
  if (first > last) first = last = from ?? Date.now()
  const start = from ?? new Date(first).setHours(0, 0, 0, 0)
  return [start, to ?? Math.max(start, new Date(last).setHours(24, 0, 0, 0))]
}

/** Above the scale there is room for the texts on the highest values, below it for names or times. */
function margins(chart: TimeChart | CategoryChart, { em }: Size): { top: number; bottom: number } {
  const hasTexts = chart.series.some((series) => 'label' in series)
  const hasSigns = chart.series.some((series) => 'marks' in series)
  const top = hasTexts ? (hasSigns ? 2.8 : 1.6) : 0.6
  return { top: em * top, bottom: em * (chart.kind === 'time' ? 2.2 : 3.1) }
}

/** The first day may stand right below the left end of the scale: half of "12月25日". */
const halfDate = 2.3

/** `x` is the part that a moved chart shows. */
export function frameOf(chart: TimeChart | CategoryChart, extent: Extent, size: Size, x = extent.x): Frame {
  const { top, bottom } = margins(chart, size)
  const left = Math.max(labelRoom(chart.scale, extent.values, size.em), chart.kind === 'time' ? halfDate * size.em : 0)
  const right = extent.secondValues ? labelRoom(chart.secondScale, extent.secondValues, size.em) : size.em
  const width = Math.max(1, size.width - left - right)
  const height = Math.max(1, size.height - top - bottom)
  return { ...extent, x, left, right, top, width, height }
}

function labelRoom(scale: Scale = {}, { ticks, HIGH, LOW }: ValueRange, em: number): number {
  if (scale.hidden) return em / 2
  const labels = [
    ...ticks.map(scale.format ?? plainNumber),
    HIGH === undefined ? '' : 'HIGH',
    LOW === undefined ? '' : 'LOW',
  ]
  return Math.max(...labels.map((label) => textWidth(label, em))) + em * 0.6
}

/** Near enough to lay out by: Chinese characters are as wide as they are high. */
export function textWidth(text: string, em: number): number {
  return [...text].reduce((width, letter) => width + (letter > '⺀' ? 1 : /[A-Z%]/.test(letter) ? 0.72 : 0.58), 0) * em
}

export function xOf({ left, width, x: [from, to] }: Frame, at: number): number {
  return left + ((at - from) / (to - from)) * width
}

export function atX({ left, width, x: [from, to] }: Frame, x: number): number {
  return from + ((x - left) / width) * (to - from)
}

export function yOf({ top, height, values, secondValues }: Frame, value: Measured, onSecondScale = false): number {
  const range = (onSecondScale && secondValues) || values
  return top + ((range.max - (levelOf(value, range) ?? range.from)) / (range.max - range.min)) * height
}
