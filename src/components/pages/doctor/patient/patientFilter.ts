import type { PatientListQuery } from '@/api/patientGroup'
import { getItem } from '@/common/storage'

/** What a patient list is filtered by; an empty text sets no condition. */
export interface PatientFilter {
  /** Days of the latest reading, "yyyy-MM-dd". */
  startTime: string
  endTime: string
  /** Its mark. */
  type: NonNullable<PatientListQuery['latestSugarHealthy']>
  /** Days of joining, "yyyy-MM-dd". */
  bindDocStart: string
  bindDocEnd: string
}

export const noFilter: PatientFilter = { startTime: '', endTime: '', type: '', bindDocStart: '', bindDocEnd: '' }

/** 1 by the day of joining, 2 by the time of the latest reading. */
export type PatientOrder = NonNullable<PatientListQuery['order']>

/** Where a list keeps its order. */
export type OrderKey = 'PatientListOrderType' | 'GroupPatientListOrderType'

export const storedOrder = (key: OrderKey): PatientOrder => (Number(getItem(key)) === 1 ? 1 : 2)
