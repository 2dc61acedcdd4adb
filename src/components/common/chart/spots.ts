/*
 * Brings charts of different kinds into one list of spots, which serves both picking by finger and
 * reading aloud. entriesOf flattens a chart into entries that carry their own name, colour, shape
 * and scale; gather drops what cannot be drawn, sorts the rest and merges entries at the same
 * place. spotsOf keeps the result for the chart object, so a chart has to be replaced, not changed
 * in place, once its spots were asked for. readAloud then words the spots singly or sums them up
 * by name.
 */
import { noValue } from '@/common/numberFormat'
import type { CategoryChart, Chart, ChartColor, Mark, Measured, Scale, TimeChart, Tip } from './chart'
import { colorOf, markNames, shapeOf, type Shape } from './marks'
import { rangeText, timeText } from './timeScale'
import { isMeasured, isNumber, valueText } from './valueScale'

/** All values at one time, in one category or in one slice. */
export interface Spot {
  /**
   * Milliseconds in a time chart, otherwise the place of a category, slice, axis or row. Within
   * one list it is unique and ascending.
   */
  at: number
  entries: Entry[]
}

export interface Entry {
  /** Milliseconds, or the place of the category or slice. */
  at: number
  /** The name of the series or slice. */
  name: string
  value: Measured
  /** The place in the series' own list, or among the slices. */
  index: number
  color: ChartColor
  shape: Shape
  scale?: Scale
  onSecondScale?: boolean
  mark?: Mark
  note?: string
}

/**
 * The keys are held weakly, so the spots of a chart can be freed together with the chart.
 */
const known = new WeakMap<Chart, readonly Spot[]>()

/** All values of a chart, from left to right. They are collected once, when they are first needed. */
export function spotsOf(chart: Chart): readonly Spot[] {
  const spots = known.get(chart) ?? gather(chart)
  known.set(chart, spots)
  return spots
}

function gather(chart: Chart): Spot[] {
  const spots: Spot[] = []
  // This has to come before sorting: a NaN time would make the comparison meaningless. HIGH and
  // LOW pass, as they are measured though not numbers.
  const entries = entriesOf(chart).filter(({ at, value }) => Number.isFinite(at) && isMeasured(value))
  for (const entry of entries.sort((a, b) => a.at - b.at)) {
    const last = spots.at(-1)
    // After sorting, equal places are neighbours, so comparing with the last spot is enough.
    // Entries at 0, 4 and 4 give two spots, the second with two entries in the order of their
    // series.
    if (last?.at === entry.at) last.entries.push(entry)
    else spots.push({ at: entry.at, entries: [entry] })
  }
  return spots
}

function entriesOf(chart: Chart): Entry[] {
  switch (chart.kind) {
    case 'time':
      return timeEntries(chart)
    case 'category':
      return categoryEntries(chart)
    case 'radar':
      return chart.series.flatMap(({ name, values, color }, order) =>
        values.map((value, index) => ({
          at: index,
          index,
          name,
          value,
          color: colorOf(color, order),
          shape: 'square',
        })),
      )
    case 'ring':
    case 'pie':
      // Slices are numbered before those of the rest are dropped, so a place still fits
      // chart.slices, which sliceAt and middleOf count by.
      return chart.slices
        .map(({ name, value, color }, index): Entry => ({
          at: index,
          index,
          name,
          value,
          color: colorOf(color, index),
          shape: 'square',
        }))
        .filter(({ color }) => color !== 'rest')
    case 'rows':
      return chart.rows.map(({ name, value }, index) => ({
        at: index,
        index,
        name,
        value,
        color: 'theme',
        shape: 'square',
      }))
    case 'gauge':
      return [{ at: 0, index: 0, name: chart.title, value: chart.value, color: 'theme', shape: 'square' }]
  }
}

function timeEntries({ series, from = -Infinity, to = Infinity, scale, secondScale }: TimeChart): Entry[] {
  // The index is given before readings outside from and to are dropped, so it stays the place in
  // the series' own list. Both limits are inclusive. A reading's mark overrules the series in
  // colour as well as in shape.
  return series.flatMap(({ name, color, sign, onSecondScale, readings }, order) =>
    readings
      .map((reading, index) => ({
        ...reading,
        index,
        name,
        onSecondScale,
        scale: onSecondScale ? secondScale : scale,
        color: reading.mark ?? colorOf(color, order),
        shape: shapeOf(reading.mark, order, { color, sign }),
      }))
      .filter(({ at }) => at >= from && at <= to),
  )
}

function categoryEntries({ series, scale, secondScale }: CategoryChart): Entry[] {
  return series.flatMap((one, order) => {
    const { name, color, onSecondScale } = one
    const common = { name, onSecondScale, scale: onSecondScale ? secondScale : scale, color: colorOf(color, order) }
    // Points bring their own place on the axis, whereas other values take theirs from their
    // position in the list.
    if (one.shape === 'points') {
      const shape = shapeOf(undefined, order, one)
      return one.points.map(([at, value], index): Entry => ({ ...common, at, value, index, shape }))
    }
    // A series' label goes before the format of the scale. The scale is copied, so the label does
    // not reach other series on it: with a label that adds a percent sign, 62.5 is read as 62.5%.
    const ownScale = { ...common.scale, format: one.label ?? common.scale?.format }
    return one.values.map((value, index): Entry => {
      const mark = one.shape === 'columns' ? one.marks?.[index] : undefined
      // A column without a mark is a square whatever its order, just as in the legend.
      const shape = one.shape === 'columns' && !mark ? 'square' : shapeOf(mark, order, one)
      return { ...common, at: index, index, value, mark, shape, color: mark ?? common.color, scale: ownScale }
    })
  })
}

/** Whether the readings have days but no times: then all of them are at midnight. */
const isOfDays = ({ series }: TimeChart): boolean =>
  series.every(({ readings }) => readings.every(({ at }) => at === new Date(at).setHours(0, 0, 0, 0)))

/** The heading of a spot: its time or category. */
export function placeOf(chart: Chart, { at }: Spot): string {
  // A single reading with a time of day makes all headings of the chart show times.
  if (chart.kind === 'time') return isOfDays(chart) ? rangeText([at, at]) : timeText(at)
  return 'categories' in chart ? (chart.categories[at] ?? '') : ''
}

export function tipOf(chart: Chart): Tip | undefined {
  return 'tip' in chart ? chart.tip : undefined
}

/** What a screen reader says in place of the drawing: all values if they are few, else a summary. */
export function readAloud(chart: Chart): string[] {
  const spots = spotsOf(chart)
  // A gauge is told by its title alone, even if it has no value.
  if (chart.kind === 'gauge') return [chart.title]
  const centre =
    'centre' in chart && chart.centre ? [`${chart.centre.subtitle ?? ''} ${chart.centre.title}`.trim()] : []
  if (!spots.length) return [...centre, '暂无数据']
  // The limit counts spots, not entries: 40 times with two series each are still read one by one.
  return [...centre, ...(spots.length <= 40 ? spots.map((spot) => readSpot(chart, spot)) : outline(chart, spots))]
}

function readSpot(chart: Chart, spot: Spot): string {
  const place = placeOf(chart, spot)
  // Absent marks and notes are filtered out, so they leave no double spaces.
  const values = spot.entries.map(({ name, value, scale, mark, note }) =>
    [name, valueText(value, scale), mark && markNames[mark], note].filter(Boolean).join(' '),
  )
  // Without a heading, as for slices, the colon is left out too.
  return `${place && `${place}：`}${values.join('，')}`
}

function outline(chart: Chart, spots: readonly Spot[]): string[] {
  const [first, last] = [spots[0], spots.at(-1)]
  // The end is one millisecond past the last spot, so that even a last reading at midnight lies
  // before the end of the range.
  const range = chart.kind === 'time' && first && last ? [rangeText([first.at, last.at + 1])] : []
  const all = spots.flatMap(({ entries }) => entries)
  // Series that share a name are summed up as one, and names keep the order in which they first
  // appear.
  const names = [...new Set(all.map(({ name }) => name))]
  return [
    ...range,
    ...names.map((name) =>
      outlineSeries(
        name,
        all.filter((entry) => entry.name === name),
      ),
    ),
  ]
}

function outlineSeries(name: string, entries: readonly Entry[]): string {
  // HIGH and LOW are left out, as Number would turn them into NaN and upset the order. The filter
  // also makes a copy, so entries stays sorted by time, which the latest value below depends on.
  const sorted = entries.filter(({ value }) => isNumber(value)).sort((a, b) => Number(a.value) - Number(b.value))
  // With nothing but HIGH and LOW there is no lowest or highest number, and noValue is said
  // instead.
  const say = (entry: Entry | undefined): string => (entry ? valueText(entry.value, entry.scale) : noValue)
  const beyond = (['HIGH', 'LOW'] as const)
    .map((word) => [word, entries.filter(({ value }) => value === word).length] as const)
    .filter(([, count]) => count)
    .map(([word, count]) => `${word} ${count}次`)
  return [
    `${name}：共${entries.length}次`,
    `最近 ${say(entries.at(-1))}`,
    `最低 ${say(sorted[0])}`,
    `最高 ${say(sorted.at(-1))}`,
    ...beyond,
  ].join('，')
}
