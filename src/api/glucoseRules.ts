import { formatNumber, noValue } from '@/common/numberFormat'
import type { GlucosePeriod, GlucoseRecord, GlucoseReportCell, GlucoseReportKey } from './glucose'

interface Period {
  name: GlucosePeriod
  /** Column of the report by day. */
  reportKey: GlucoseReportKey
  /** Field of the daily time slots. */
  slotKey: string
  isAfterMeal: boolean
}

/** The measuring periods in the order of the day. */
export const glucosePeriods = [
  { name: '凌晨', reportKey: 'lc', slotKey: 'dawnBefore', isAfterMeal: false },
  { name: '早餐前', reportKey: 'zcq', slotKey: 'breakfastBefore', isAfterMeal: false },
  { name: '早餐后', reportKey: 'zch', slotKey: 'breakfastAfter', isAfterMeal: true },
  { name: '午餐前', reportKey: 'wcq', slotKey: 'lunchBefore', isAfterMeal: false },
  { name: '午餐后', reportKey: 'wch', slotKey: 'lunchAfter', isAfterMeal: true },
  { name: '晚餐前', reportKey: 'wwcq', slotKey: 'dinnerBefore', isAfterMeal: false },
  { name: '晚餐后', reportKey: 'wwch', slotKey: 'dinnerAfter', isAfterMeal: true },
  { name: '睡前', reportKey: 'sc', slotKey: 'sleepBefore', isAfterMeal: false },
] as const satisfies readonly Period[]

/** Their names in the order in which a period is chosen: the night, when hardly anybody measures, comes last. */
export const periodChoices: readonly GlucosePeriod[] = [...glucosePeriods.slice(1), glucosePeriods[0]].map(
  ({ name }) => name,
)

export const isAfterMeal = (period: string): boolean =>
  glucosePeriods.some((known) => known.name === period && known.isAfterMeal)

/** How a value is judged. The server does it for every stored reading; the app only for one that is being typed. */
export type GlucoseLevel = 'high' | 'normal' | 'low'

export const levelNames: Readonly<Record<GlucoseLevel, string>> = { high: '高血糖', normal: '达标', low: '低血糖' }

const levels: Readonly<Record<string, GlucoseLevel>> = {
  HIGH: 'high',
  NORMAL: 'normal',
  LOW: 'low',
  高: 'high',
  正常: 'normal',
  低: 'low',
}

/** Reads the server's mark: `xtgd` of a reading, `type` of a report cell or `HL` of an average. */
export const levelOf = (mark: string): GlucoseLevel | undefined => levels[mark]

const urgencies: Readonly<Record<GlucoseLevel, number>> = { low: 2, high: 1, normal: 0 }

/** The most urgent of several readings: a critical one, then a low one, then a high one. Undefined if all are normal. */
export function mostUrgentOf<Cell extends Pick<GlucoseReportCell, 'type' | 'isCrisis'>>(
  cells: readonly Cell[],
): Cell | undefined {
  const urgencyOf = ({ type, isCrisis }: Cell) => (isCrisis ? 3 : 0) + urgencies[levelOf(type) ?? 'normal']
  const [first] = [...cells].sort((one, other) => urgencyOf(other) - urgencyOf(one))
  return first && urgencyOf(first) ? first : undefined
}

/** Whether the patient's meter has measured somebody else. */
export const isOfOther = ({ belong }: Pick<GlucoseRecord, 'belong'>): boolean => !!belong && belong !== '本人'

/** In mmol/L, for a value that is being typed; the limits themselves are normal. */
const typedLimits = { low: 3.9, high: 6.1, highAfterMeal: 7.8 }

export function judgeTypedValue(mmolL: number, period: GlucosePeriod): GlucoseLevel {
  if (mmolL < typedLimits.low) return 'low'
  return mmolL > (isAfterMeal(period) ? typedLimits.highAfterMeal : typedLimits.high) ? 'high' : 'normal'
}

/** Says which of these limits a typed value has passed. This is no judgement, which depends on the patient's own target. */
export function passedLimit(mmolL: number, period: GlucosePeriod): string {
  const level = judgeTypedValue(mmolL, period)
  if (level === 'low') return `低于${formatNumber(typedLimits.low, 1)}`
  const highest = isAfterMeal(period) ? typedLimits.highAfterMeal : typedLimits.high
  return level === 'high' ? `高于${formatNumber(highest, 1)}` : ''
}

/** The highest value in mmol/L that a patient may save; above it a meter shows HI. */
export const highestEntry = 33.3

/** What stands for the value when a meter shows LO or HI. */
export type OutOfRange = 'LOW' | 'HIGH'

type ValueFields = Pick<GlucoseRecord, 'xtsz' | 'xtbz' | 'xtgd'>

/** Whether a reading is below or above the meter's range. Usually `xtbz` says it. Where that holds a remark, `xtgd` does. */
export function outOfRange({ xtsz, xtbz, xtgd }: ValueFields): OutOfRange | undefined {
  return Number(xtsz) ? undefined : [xtbz, xtgd].find(isOutOfRange)
}

export const isOutOfRange = (text: unknown): text is OutOfRange => text === 'LOW' || text === 'HIGH'

/** The value as it was sent, or "LOW" or "HIGH"; empty for a record that has neither. Screens write it with `glucoseText`. */
export function valueText(reading: ValueFields): string {
  return Number(reading.xtsz) ? String(reading.xtsz) : (outOfRange(reading) ?? '')
}

/**
 * How every screen writes a value in mmol/L: with one decimal. A word in its place ("LOW", "HIGH", "未测量") stays as it is,
 * and 0 becomes "--", since servers send it for a missing value.
 */
export function glucoseText(value: string | number | null | undefined): string {
  const isWord = typeof value === 'string' && Number.isNaN(Number(value))
  if (isWord) return value
  return Number(value) ? formatNumber(value, 1) : noValue
}

/** A target, in mmol/L: "3.9~7.0", or "--" if it is unknown. */
export function glucoseRange(low: string | number | undefined, high: string | number | undefined): string {
  const range = [low, high].map(glucoseText)
  return range.every((value) => value === noValue) ? noValue : range.join('~')
}

/** The server stores this text in place of an empty remark. */
export const noRemark = '编辑您的生活起居'

/** `dataSource` of a manual entry. */
export const manualEntry = 66

/** What may have influenced a reading, in the order on screen. */
export const influenceFactors = [
  { code: '1', label: '过量饮食' },
  { code: '0', label: '饮酒' },
  { code: '3', label: '运动' },
  { code: '2', label: '口服药物' },
  { code: '4', label: '注射药物' },
] as const

export type InfluenceFactor = (typeof influenceFactors)[number]['code']

/** The codes of what has influenced a reading, as a list. */
export const factorsOf = (codes: string | null | undefined): string[] => (codes ? codes.split(',') : [])

/** Adds a factor to the codes of a reading or takes it out. */
export function toggleFactor(codes: string | null | undefined, factor: InfluenceFactor): string {
  const set = new Set(factorsOf(codes))
  if (!set.delete(factor)) set.add(factor)
  return [...set].sort().join(',')
}
