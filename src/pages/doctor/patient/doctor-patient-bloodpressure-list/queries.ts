import type { BloodPressureRecord } from '@/api/bloodPressure'
import type { BbsuserId } from '@/common/ids'
import { id, json, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  '/pages/doctor/patient/doctor-patient-bloodpressure-list/doctor-patient-bloodpressure-list': {
    bbsuserid: id<BbsuserId>(),
  },
  '/pages/doctor/patient/doctor-patient-bloodpressure-info/doctor-patient-bloodpressure-info': {
    info: optional(json<BloodPressureRecord>()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
