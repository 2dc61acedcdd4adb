import { glucoseText } from '@/api/glucoseRules'
import type { GlucoseSummary } from '@/api/home'
import { getCurrentDay } from '@/common/dateFormat'
import { noValue } from '@/common/numberFormat'

export const notMeasured = '未测量'

/** In mmol/L: where the ring around the latest value is full. */
const fullRing = 33.6

/** What is shown without a reading: the user has none, as guests do, or it has not loaded yet. */
export function firstSummary(hasNone: boolean): GlucoseSummary {
  const value = hasNone ? notMeasured : noValue
  return {
    GlucoseNow: value,
    GlucoseNowTimeString: '',
    GlucoseNowTime: hasNone ? getCurrentDay('MM-dd') : '',
    GlucoseNowHighLow: '',
    GlucoseLast: value,
    GlucoseLastTimeString: '',
    GlucoseLastTime: '',
    GlucoseLastHighLow: '',
    GlucoseSame: value,
    GlucoseSameTimeString: '',
    GlucoseSameTime: '',
    GlucoseSameHighLow: '',
  }
}

/** The server sends null for an empty text. */
export function withoutNulls(record: { [Field in keyof GlucoseSummary]: string | null }): GlucoseSummary {
  return Object.fromEntries(Object.entries(record).map(([field, text]) => [field, text ?? ''])) as GlucoseSummary
}

/** A value as it is read; one that is missing or 0 was not measured. */
export const summaryText = (value: string): string => (!value || Number(value) === 0 ? notMeasured : glucoseText(value))

/** Per cent, in steps of 10. */
export function ringFill(value: string): number {
  return value === 'HIGH' ? 100 : Math.min(100, 10 * Math.round(((Number(value) || 0) / fullRing) * 10))
}

/** A value's colour also as a sign and in words, for users who cannot tell the colours apart. */
export const markSigns: Readonly<Record<string, string>> = { HIGH: '↑', LOW: '↓' }
export const markWords: Readonly<Record<string, string>> = { HIGH: '高血糖', NORMAL: '正常', LOW: '低血糖' }
