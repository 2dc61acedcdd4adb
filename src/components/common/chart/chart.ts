import type { Shape } from './marks'

/**
 * How a reading was judged. Each mark has its own colour and shape: a triangle that points up for high, and down for low.
 */
export type Mark = 'high' | 'normal' | 'low'

/** A colour by its meaning, or a fixed one. `rest` is for the rest of a whole, which has no meaning itself. */
export type ChartColor = Mark | 'theme' | 'info' | 'rest' | `#${string}`

/**
 * `HIGH` and `LOW` are readings outside of what the device can measure; they are drawn at the edge, outside the scale.
 * `null` means that there is no reading.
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

/** Horizontal columns, each with a text below it. The box should have about 120 rpx of height for each. */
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
  /** The text beside each slice. Without it the screen itself has to write the numbers. */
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
  /** The scale at the right, for series with `onSecondScale`. */
  secondScale?: Scale
}

export interface Scale {
  unit?: string
  /** The range that is always shown. A value outside of it widens the scale, so that no value is cut off. */
  min?: number
  max?: number
  step?: number
  /** Decimals of every written value. The numbers at the scale itself stay short. */
  decimals?: number
  /** Writes both the values and the numbers at the scale. */
  format?: (value: number) => string
  hidden?: boolean
  bands?: readonly Band[]
}

/** A target range, or a threshold if both ends are equal. If an end is missing, the range reaches to the edge. */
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
  /** The shape of its points, if it should be the same on every screen. Without it, the order of the series decides. */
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
  /**
   * Readings that are further apart are not joined by the line. The default is 36, so that a day without a reading leaves a
   * gap.
   */
  gapHours?: number
}

export interface Reading {
  /** Milliseconds. */
  at: number
  value: Measured
  mark?: Mark
  /** A further text in the bubble, such as the measuring period. */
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
  /**
   * The points, any number for each category. `category` is its place in the list. A point stands in the middle of the
   * category's room, or after a `part` of it.
   */
  points: readonly (readonly [category: number, value: number, part?: number])[]
}

/** Writes a line of the bubble at a touched point, if the chart's own is not wanted. */
export type Tip = (touched: Touched) => string

export interface Touched {
  /** The name of the series or slice. */
  name: string
  /** The category or the time; empty in a ring. */
  place: string
  /** Without its unit. */
  value: string
  /** The place in the series' own list, or among the slices. */
  index: number
}
