import type { Shape } from './marks'

/** How a reading was judged. Every mark has a colour and a shape of its own: high points up, low points down. */
export type Mark = 'high' | 'normal' | 'low'

/** A colour by its meaning, or one that is given. `rest` is what is left of a whole and says nothing by itself. */
export type ChartColor = Mark | 'theme' | 'info' | 'rest' | `#${string}`

/**
 * `HIGH` and `LOW` are readings beyond what the device can measure: they stand at the edge, outside the scale.
 * `null`: no reading.
 */
export type Measured = number | 'HIGH' | 'LOW' | null

export type Chart = TimeChart | CategoryChart | RowChart | ShareChart | RadarChart | GaugeChart

/** Readings at the time at which they were taken. */
export interface TimeChart extends Scales {
  kind: 'time'
  series: readonly TimeSeries[]
  /** Milliseconds; without them the chart spans its readings. */
  from?: number
  to?: number
  /** The chart can be moved and zoomed with the fingers. It opens on its last days, with `Infinity` on all of them. */
  movableDays?: number
  tip?: Tip
}

/** Values side by side, one place for each category. */
export interface CategoryChart extends Scales {
  kind: 'category'
  categories: readonly string[]
  series: readonly CategorySeries[]
  tip?: Tip
}

/** Lying columns, each with its text below it. The box should give each about 120 rpx of height. */
export interface RowChart {
  kind: 'rows'
  rows: readonly { name: string; value: number; color?: ChartColor }[]
  max: number
  /** The text below a row; its name and value without it. */
  label?: (row: { name: string; value: number }) => string
}

export interface ShareChart {
  kind: 'ring' | 'pie'
  slices: readonly Slice[]
  /** Beside each slice; without it only the colours speak, so the screen says the numbers. */
  label?: (slice: Slice) => string
  /** In the middle of a ring. */
  centre?: { title: string; subtitle?: string; color?: ChartColor }
  tip?: Tip
}

export interface Slice {
  name: string
  value: number
  color?: ChartColor
}

export interface RadarChart {
  kind: 'radar'
  categories: readonly string[]
  series: readonly { name: string; values: readonly number[]; color?: ChartColor }[]
}

export interface GaugeChart {
  kind: 'gauge'
  value: number
  max: number
  /** The distance between two lines of the scale. */
  step: number
  title: string
  color?: ChartColor
}

interface Scales {
  scale?: Scale
  /** For the series with `onSecondScale`, at the right. */
  secondScale?: Scale
}

export interface Scale {
  unit?: string
  /** What is shown at the least: a value beyond it widens the scale, so that none is cut off. */
  min?: number
  max?: number
  step?: number
  /** Every value is written with so many; the numbers at the scale stay short. */
  decimals?: number
  /** Writes values and the numbers at the scale alike. */
  format?: (value: number) => string
  hidden?: boolean
  bands?: readonly Band[]
}

/** A target range or, with two equal ends, a threshold. An end that is missing reaches to the edge. */
export interface Band {
  from?: number
  to?: number
  label?: string
  /** `normal` without it. */
  color?: ChartColor
}

export interface Series {
  name: string
  color?: ChartColor
  /** Of its points, for what has a shape of its own on every screen; else its place among the series tells it. */
  sign?: Shape
  /** Planned, not measured: drawn in dashes. */
  planned?: boolean
  onSecondScale?: boolean
}

export interface TimeSeries extends Series {
  /** In any order. */
  readings: readonly Reading[]
  /** `points` stand alone. */
  shape?: 'line' | 'points'
  /** Two readings further apart are not joined; 36 without it, so that a day without a reading leaves a gap. */
  gapHours?: number
}

export interface Reading {
  /** Milliseconds. */
  at: number
  value: Measured
  mark?: Mark
  /** What else the bubble says, such as the measuring period. */
  note?: string
}

export type CategorySeries = Series & (LineSeries | ColumnSeries | PointSeries)

interface LineSeries {
  shape: 'line'
  /** One for each category; `null` leaves a gap. */
  values: readonly (number | null)[]
  /** The text at each value: `String` writes it as it is. */
  label?: (value: number) => string
}

interface ColumnSeries extends Omit<LineSeries, 'shape'> {
  shape: 'columns'
  /** One for each category; a column without a mark has the colour of its series. */
  marks?: readonly (Mark | undefined)[]
  /** Neighbouring columns touch, like the steps of a day's profile. */
  touching?: boolean
}

interface PointSeries {
  shape: 'points'
  /** Any number for each category, given by its place in the list, each in the middle or after a `part` of its room. */
  points: readonly (readonly [category: number, value: number, part?: number])[]
}

/** Writes one line of the bubble at a touched point, in place of the chart's own. */
export type Tip = (touched: Touched) => string

export interface Touched {
  /** Of the series or slice. */
  name: string
  /** The category or the time; empty in a ring. */
  place: string
  /** Without its unit. */
  value: string
  /** In the series' own list, or in the slices. */
  index: number
}
