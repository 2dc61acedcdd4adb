import type { PatientListQuery } from '@/api/patientGroup'
import { getItem } from '@/common/storage'

/** What a patient list is filtered by; an empty text sets no condition. */
export interface PatientFilter {
  /** Days of the latest reading, "yyyy-MM-dd". */
  startTime: string
  endTime: string
  /** How it was judged. */
  type: NonNullable<PatientListQuery['latestSugarHealthy']>
  /** Days of joining, "yyyy-MM-dd". */
  bindDocStart: string
  bindDocEnd: string
}

export const noFilter: PatientFilter = { startTime: '', endTime: '', type: '', bindDocStart: '', bindDocEnd: '' }

/** The judgements of a latest reading from which a counselor can choose. */
export const readingStates = [
  { value: '高', text: '高血糖' },
  { value: '低', text: '低血糖' },
  { value: '达标', text: '达标' },
] as const

/** The conditions in the words of the form that sets them. */
export function filterWords({ startTime, endTime, type, bindDocStart, bindDocEnd }: PatientFilter): string[] {
  const days = (what: string, ...range: string[]) =>
    range.some(Boolean) ? `${what} ${range.filter(Boolean).join(' 至 ')}` : ''
  return [
    days('血糖时间', startTime, endTime),
    readingStates.find(({ value }) => value === type)?.text ?? '',
    days('加入时间', bindDocStart, bindDocEnd),
  ].filter(Boolean)
}

/** 1 by the day of joining, 2 by the time of the latest reading. */
export type PatientOrder = NonNullable<PatientListQuery['order']>

/** The storage key under which a list keeps its order. */
export type OrderKey = 'PatientListOrderType' | 'GroupPatientListOrderType'

export const storedOrder = (key: OrderKey): PatientOrder => (Number(getItem(key)) === 1 ? 1 : 2)
