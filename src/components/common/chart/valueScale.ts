import { formatNumber, noValue } from '@/common/numberFormat'
import type { Measured, Scale } from './chart'

export interface ValueRange {
  /** The ends of the scale. */
  from: number
  to: number
  ticks: number[]
  /** The ends of the drawing. If there are HIGH or LOW readings, they stand in a lane above or below the scale. */
  min: number
  max: number
  /** The heights of these two lanes. */
  HIGH?: number
  LOW?: number
}

interface RangeWishes {
  /** Begins the scale at 0, as columns need it: otherwise their lengths would be misleading. */
  fromZero?: boolean
  /** The height of a lane, as a part of the whole drawing. */
  lane?: number
}

/** Works out the scale for these values. It keeps to the given ends, unless a value lies beyond them. */
export function valueRange(
  values: readonly Measured[],
  scale: Scale = {},
  { fromZero, lane = 0.13 }: RangeWishes = {},
): ValueRange {
  const edges = (scale.bands ?? []).flatMap(({ from, to }) => [from, to])
  const numbers = [...values, ...edges, scale.min, scale.max, fromZero ? 0 : undefined].filter(isNumber)
  const numberPart = numbers.length ? numberRange(numbers, scale) : { from: 0, to: 1, ticks: [] }
  const { from, to } = numberPart
  const hasHigh = values.includes('HIGH')
  const hasLow = values.includes('LOW')
  const room = ((to - from) * lane) / (1 - lane * (Number(hasHigh) + Number(hasLow)))
  return {
    ...numberPart,
    min: hasLow ? from - room : from,
    max: hasHigh ? to + room : to,
    HIGH: hasHigh ? to + room / 2 : undefined,
    LOW: hasLow ? from - room / 2 : undefined,
  }
}

/** The most lines of a scale. More could not be read, and a single wrong value could make thousands necessary. */
const mostSteps = 12

function numberRange(numbers: readonly number[], scale: Scale): Pick<ValueRange, 'from' | 'to' | 'ticks'> {
  let lowest = Infinity
  let highest = -Infinity
  for (const number of numbers) {
    lowest = Math.min(lowest, number)
    highest = Math.max(highest, number)
  }
  const span = highest - lowest
  const given = scale.step && span / scale.step <= mostSteps ? scale.step : undefined
  const step = given ?? niceStep(span / 4 || Math.abs(highest) / 4 || 1)
  let from = lowest === scale.min ? lowest : exact(Math.floor(lowest / step) * step)
  const to = highest === scale.max ? highest : exact(Math.ceil(highest / step) * step)
  if (from === to) from -= step
  const first = Math.ceil(exact(from / step))
  const count = Math.floor(exact(to / step)) - first + 1
  return { from, to, ticks: Array.from({ length: count }, (_, index) => exact((first + index) * step)) }
}

/** The smallest round step that is at least this large: 1, 2 or 5 times a power of ten. */
function niceStep(least: number): number {
  const power = 10 ** Math.floor(Math.log10(least))
  return exact(([1, 2, 5].find((factor) => factor * power >= least) ?? 10) * power)
}

export function isNumber(value: unknown): value is number {
  return typeof value === 'number' && Number.isFinite(value)
}

/** Whether there is a reading at all. */
export function isMeasured(value: unknown): value is Exclude<Measured, null> {
  return isNumber(value) || value === 'HIGH' || value === 'LOW'
}

/** Removes the errors of binary fractions: 0.1 + 0.2 gives 0.3. */
function exact(value: number): number {
  return Number(value.toPrecision(12))
}

/** The height at which a value stands; HIGH and LOW stand in their lanes. */
export function levelOf(value: Measured, range: ValueRange): number | null {
  return isNumber(value) ? value : ((value && range[value]) ?? null)
}

/** A value as it is read aloud or shown in the bubble: with its unit, except for HIGH and LOW, which have none. */
export function valueText(value: Measured, scale: Scale = {}): string {
  if (!isNumber(value)) return isMeasured(value) ? value : noValue
  const { unit } = scale
  const text = numberText(value, scale)
  return !unit || text.endsWith(unit) ? text : `${text}${unit === '%' ? '' : ' '}${unit}`
}

export function numberText(value: number, { format, decimals }: Scale = {}): string {
  if (format) return format(value)
  return decimals === undefined ? plainNumber(value) : formatNumber(value, decimals)
}

export function plainNumber(value: number): string {
  return String(exact(value))
}
