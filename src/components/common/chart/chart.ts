import type { Shape } from './marks'

/** How a reading was judged. Each mark has its own colour and shape, such as a triangle that points up for high. */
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
  /** In milliseconds. Without them the chart goes from the first reading to the last. */
  from?: number
  to?: number
  /**
   * The chart can be moved and zoomed with the fingers. At first it shows this many of its last days, or all with
   * `Infinity`.
   */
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
  /** Writes the text below a row. Without it, that is the name and the value. */
  label?: (row: { name: string; value: number }) => string
}

export interface ShareChart {
  kind: 'ring' | 'pie'
  slices: readonly Slice[]
  /** The text beside each slice. Without it the screen itself has to write the numbers. */
  label?: (slice: Slice) => string
  /** The text in the middle of a ring. */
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
  /** The default is `normal`. */
  color?: ChartColor
}

export interface Series {
  name: string
  color?: ChartColor
  /** The shape of its points, if it should be the same on every screen. Without it, the order of the series decides. */
  sign?: Shape
  /** Planned values, not measured ones, are drawn in dashes. */
  planned?: boolean
  onSecondScale?: boolean
}

export interface TimeSeries extends Series {
  /** In any order. */
  readings: readonly Reading[]
  /** `points` have no line between them. */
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
  /** Another text in the bubble, such as the measuring period. */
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
  /** One for each category. A column without a mark has the colour of its series. */
  marks?: readonly (Mark | undefined)[]
  /** Neighbouring columns touch, as for the hourly rates of a day. */
  touching?: boolean
}

interface PointSeries {
  shape: 'points'
  /**
   * Any number of points for each category. `category` is its place in the list. A point stands in the middle of the
   * category's room. With `part` it stands at that part of the room's width.
   */
  points: readonly (readonly [category: number, value: number, part?: number])[]
}

/** Writes a line of the bubble at a touched point, in place of the chart's own text. */
export type Tip = (touched: Touched) => string

export interface Touched {
  /** The name of the series or slice. */
  name: string
  /** The category or the time; empty in a ring. */
  place: string
  /** The value without its unit. */
  value: string
  /** The place in the series' own list, or among the slices. */
  index: number
}
