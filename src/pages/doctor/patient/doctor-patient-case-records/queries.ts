import type { DrugRecord } from '@/api/drug'
import type { BbsuserId, UserId } from '@/common/ids'
import { asGiven, id, json, number, optional, type QueriesOf, type QueryTable } from '@/platform/query'

const patient = { bbsUserId: id<BbsuserId>(), userId: optional(asGiven<UserId>()) }

/** `drugInfo` is a drug that stands in the record already. */
const drug = { ...patient, drugInfo: optional(json<Partial<DrugRecord>>()) }

export const queries = {
  '/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records': patient,
  '/pages/doctor/patient/doctor-patient-detail-detail/doctor-patient-detail-detail': {
    ...patient,
    /** Empty for a new record. */
    caseId: optional(asGiven()),
    /** The section that is open at first; -1 for none. */
    firstLxbh: optional(number()),
  },
  '/pages/doctor/patient/doctor-patient-detail-detail-add-oral-drug/doctor-patient-detail-detail-add-oral-drug': drug,
  '/pages/doctor/patient/doctor-patient-detail-detail-add-injection-drug/doctor-patient-detail-detail-add-injection-drug':
    drug,
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
