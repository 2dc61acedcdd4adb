import { formatNumber, noValue } from '@/common/numberFormat'

/** How every screen writes body measures: the number of decimals, and the unit. For glucose there is `glucoseText`. */
const measures = {
  heightCm: { decimals: 0, unit: 'cm' },
  weightKg: { decimals: 1, unit: 'kg' },
  pressureMmHg: { decimals: 0, unit: 'mmHg' },
} as const
export type Measure = keyof typeof measures

export const unitOf = (measure: Measure): string => measures[measure].unit

/** "72.1" for 72.05, and "--" for 0, which stands for a missing value, and for what is no number. */
export function measuredText(measure: Measure, value: string | number | null | undefined): string {
  const number = parseFloat(String(value ?? '')) // some records carry the unit
  return number ? formatNumber(number, measures[measure].decimals) : noValue
}

/** "128/82", systolic and diastolic. */
export const pressureText = (high: string | number | undefined, low: string | number | undefined): string =>
  `${measuredText('pressureMmHg', high)}/${measuredText('pressureMmHg', low)}`

/** How a server's words judge a value: "正常高值" is normal, "低密度脂蛋白偏高" is high, as is "超重". */
export function verdictOf(words: string): 'normal' | 'high' | 'low' | undefined {
  if (!words || words.includes('正常')) return words ? 'normal' : undefined
  return /[低瘦](?!.*高)/.test(words) ? 'low' : 'high'
}
