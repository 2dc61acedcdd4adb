import type { BloodPressureRecord } from '@/api/bloodPressure'
import type { BbsuserId } from '@/common/ids'
import { id, json, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** The reading to edit; without one a new one is entered. */
  '/pages/patient/patient-bloodpressure-info/patient-bloodpressure-info': {
    info: optional(json<BloodPressureRecord>('id')),
  },
  '/pages/patient/patient-bloodpressure-control-program/patient-bloodpressure-control-program': {
    bbsUserId: optional(id<BbsuserId>()),
  },
  '/pages/patient/patient-bloodpressure-device/patient-bloodpressure-device': { IMEI: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
