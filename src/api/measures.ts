import { getCurrentServerDay, getServerTimeStamp, getTimeStamp, toPhoneTime } from '@/common/dateFormat'
import { formatNumber, unknown } from '@/common/numberFormat'
import { isDoctor } from '@/common/storage'

/** What is measured of a body, as every screen reads it: how many decimals, and which unit. Glucose has `glucoseText`. */
const measures = {
  heightCm: { decimals: 0, unit: 'cm' },
  weightKg: { decimals: 1, unit: 'kg' },
  pressureMmHg: { decimals: 0, unit: 'mmHg' },
} as const
export type Measure = keyof typeof measures

export const unitOf = (measure: Measure): string => measures[measure].unit

/** "72.1" of 72.05. Nobody has ever measured 0: it stands for a value that is missing, as does what is no number. */
export function measuredText(measure: Measure, value: string | number | null | undefined): string {
  const number = parseFloat(String(value ?? '')) // some records carry the unit
  return number ? formatNumber(number, measures[measure].decimals) : unknown
}

/** "128/82", systolic and diastolic. */
export const pressureText = (high: string | number | undefined, low: string | number | undefined): string =>
  `${measuredText('pressureMmHg', high)}/${measuredText('pressureMmHg', low)}`

/**
 * When something was measured, of a time that a server has sent. Abroad people read their own clock, by which they eat and
 * sleep; a counselor reads the servers', by which his patients do, of all but what is his own.
 */
export const measuredTime = (time: string, isOwn = !isDoctor()): string => (isOwn ? toPhoneTime(time) : time)

/** The same for a curve, in milliseconds since 1970. */
export const measuredAt = (time: string): number => (isDoctor() ? getTimeStamp(time) : getServerTimeStamp(time))

/** Whether what was measured stands under other days here than the servers'. */
export function hasOwnDays(isOwn?: boolean): boolean {
  const now = getCurrentServerDay('yyyy-MM-dd hh:mm:ss')
  return measuredTime(now, isOwn) !== now
}

/** What a server's words say of a value: "正常高值" is normal, "低密度脂蛋白偏高" is high, as is "超重". */
export function verdictOf(words: string): 'normal' | 'high' | 'low' | undefined {
  if (!words || words.includes('正常')) return words ? 'normal' : undefined
  return /[低瘦](?!.*高)/.test(words) ? 'low' : 'high'
}
