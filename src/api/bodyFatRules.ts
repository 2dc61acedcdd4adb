import { DateDiff, getCurrentDay, getTimeStamp } from '@/common/dateFormat'
import { formatNumber, noValue } from '@/common/numberFormat'
import type { LockedMeasurement, MeasuredUser } from '@/nativeplugins/ppScalePlugin'
import { numberOf } from './answers'
import type { BodyFatEntry, BodyFatRecord } from './bodyFat'
import type { BodyField } from './bodyFields'

const oneDecimal = [
  'ppBMI',
  'ppBodyfatPercentage',
  'ppVFPercentage',
  'ppBonePercentage',
  'ppProteinPercentage',
  'ppMuscleKg',
  'ppLoseFatWeightKg',
  'ppWaterPercentage',
  'ppBodyfatKg',
  'ppControlWeightKg',
  'ppIdealWeightKg',
  'ppMusclePercentage',
  'ppBoneKg',
] as const

/** The record of a measurement, without its time. */
export function measuredBody(locked: LockedMeasurement): LockedMeasurement {
  return formatData({ ...locked, burningHeartRate: calcBurningHeartRate(locked.userModel?.age) })
}

/** 60 to 80 % of the greatest pulse at this age; empty where the age is not known. */
function calcBurningHeartRate(age: unknown): string {
  const years = Math.trunc(numberOf(age) ?? NaN)
  if (Number.isNaN(years)) return ''
  return [6, 8].map((tenths) => Math.round((tenths * (220 - years)) / 10)).join('~')
}

/** Rounds the values that the scale has sent, and adds none. */
function formatData<Body extends Readonly<Record<string, unknown>>>(body: Body): Body {
  const rounded = oneDecimal.map((field) => [field, formatNumber(body[field], 1)])
  return { ...body, ...Object.fromEntries(rounded.filter(([, value]) => value !== noValue)) }
}

/** A weight that was entered by hand. The server wants every field of a measurement. */
export const handEntry = (time: string, weightKg: number): BodyFatEntry => ({
  time,
  datasource: 'manual',
  impedance: '0',
  ppWeightKg: weightKg,
  ppHeartRate: 0,
  scaleType: '',
  ppSex: '',
  ppHeightCm: '0',
  ppAge: '0',
  ppProteinPercentage: '0.0',
  ppBodyAge: '0',
  ppIdealWeightKg: '0',
  ppBMI: '0',
  ppBMR: '0',
  ppVFAL: '0',
  ppBoneKg: '0',
  ppBodyfatPercentage: '0.0',
  ppWaterPercentage: '0.0',
  ppMuscleKg: '0',
  ppBodyType: '',
  ppBodyScore: '0',
  ppMusclePercentage: '0.0',
  ppBodyfatKg: '0',
  ppBodystandard: '',
  ppLoseFatWeightKg: '0',
  ppControlWeightKg: '0',
  ppFatControlKg: '0',
  ppBonePercentage: '0.0',
  ppBodyMuscleControlKg: '0.0',
  ppVFPercentage: '0.0',
  ppBodyGrade: '',
  ppFatGrade: '',
  ppBodyHealthGrade: '',
})

/** The value as it is shown: "--" for an empty one or zero, which means that it was not measured. */
export const shownValue = (value: string): string => (isPresent(value) ? value : noValue)
const isPresent = (value: string): boolean => value !== '' && Number(value) !== 0

/** The judgement of a value: within the standard, outside of it, or impossible to judge. */
export interface BodyGrade {
  text: string
  type: 'success' | 'warning' | 'info'
}

interface Range {
  /** The range ends before `below`, or with `upTo`; the last one has no end. */
  below?: number
  upTo?: number
  text: string
  isStandard?: true
}

interface Scheme {
  field: BodyField
  /** Calculates what is judged in place of the value, from the value and the weight. */
  of?: (value: number, weightKg: number) => number
  ranges: readonly Range[]
}

const alwaysNormal: readonly Range[] = [{ text: '正常', isStandard: true }]

/** The ranges by the index that `getRangeData` gets. They are the same for men and women, and not used for children. */
const schemes: Readonly<Record<number, Scheme>> = {
  0: {
    field: 'ppBMI',
    ranges: [
      { below: 18.5, text: '偏瘦' },
      { below: 24, text: '正常', isStandard: true },
      { below: 28, text: '过重' },
      { below: 32, text: '肥胖' },
      { text: '严重肥胖' },
    ],
  },
  1: {
    field: 'ppBodyfatPercentage',
    ranges: [
      { below: 10, text: '偏低' },
      { upTo: 21, text: '正常', isStandard: true },
      { upTo: 26, text: '偏胖' },
      { text: '肥胖' },
    ],
  },
  2: {
    field: 'ppVFAL',
    ranges: [{ below: 10, text: '正常', isStandard: true }, { upTo: 15, text: '偏高' }, { text: '超高' }],
  },
  4: { field: 'ppBMR', ranges: alwaysNormal },
  5: {
    field: 'ppWaterPercentage',
    ranges: [{ below: 55, text: '偏低' }, { upTo: 65, text: '标准', isStandard: true }, { text: '偏高' }],
  },
  6: { field: 'ppBoneKg', ranges: alwaysNormal },
  7: {
    field: 'ppProteinPercentage',
    ranges: [{ below: 16, text: '偏低' }, { upTo: 20, text: '标准', isStandard: true }, { text: '偏高' }],
  },
  8: {
    field: 'ppLoseFatWeightKg',
    of: (leanKg, weightKg) => 2 * (weightKg - leanKg),
    ranges: [
      { below: 15.3, text: '偏低' },
      { upTo: 32.1, text: '标准', isStandard: true },
      { upTo: 39.7, text: '偏胖' },
      { text: '肥胖' },
    ],
  },
  9: {
    field: 'ppMuscleKg',
    of: (muscleKg, weightKg) => (muscleKg / weightKg) * 100,
    ranges: [
      { below: 51, text: '偏低' },
      { text: '标准', isStandard: true },
    ],
  },
}

const nothing: BodyGrade = { text: '无', type: 'info' }

export function getRangeData(index: number, record: BodyFatRecord): BodyGrade {
  const scheme = schemes[index]
  const isChild = Number(record.ppAge) > 0 && Number(record.ppAge) < 18
  if (!scheme || isChild || !isPresent(record[scheme.field])) return nothing
  const { field, of, ranges } = scheme
  const value = Number(record[field])
  const weightKg = Number(record.ppWeightKg)
  if (of && !weightKg) return nothing
  // Binary fractions are slightly wrong, which could push a value over a border.
  const judged = Number((of?.(value, weightKg) ?? value).toPrecision(12))
  const range = ranges.find(({ below = Infinity, upTo = Infinity }) => judged < below && judged <= upTo)
  return range ? { text: range.text, type: range.isStandard ? 'success' : 'warning' } : nothing
}

/** What the scale has to know about its user, taken from their profile; undefined if something is missing there. */
export function measuredUser(
  profile: { height?: string; gender?: string; birthDate?: string | null } | null,
): { [Key in keyof MeasuredUser]-?: string } | undefined {
  const { height, gender: sex, birthDate } = profile ?? {}
  if (!height || !(Number(height) > 0) || !sex || !birthDate || !getTimeStamp(birthDate)) return undefined
  const days = DateDiff(birthDate, getCurrentDay('yyyy-MM-dd hh:mm'))
  return { height, sex, age: String(Math.round(days / 365)) }
}
