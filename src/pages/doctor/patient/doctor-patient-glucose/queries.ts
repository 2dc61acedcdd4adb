import type { BbsuserId, UserId } from '@/common/ids'
import { asGiven, optional, type QueriesOf, type QueryTable } from '@/platform/query'

/** `yhbh` and `UserId` are both the patient's user number. Either id is 0 for a patient who has none. */
export const queries = {
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-list-by-more/doctor-patient-glucose-list-by-more':
    { yhbh: asGiven<UserId>(), BbsuserId: optional(asGiven<BbsuserId>()) },
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-line-by-more/doctor-patient-glucose-line-by-more':
    { yhbh: asGiven<UserId>() },
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-table-by-more/doctor-patient-glucose-table-by-more':
    { UserId: asGiven<UserId>(), BbsuserId: optional(asGiven<BbsuserId>()) },
  '/pages/doctor/patient/doctor-patient-glucose-statistics/doctor-patient-glucose-statistics': {
    yhbh: asGiven<UserId>(),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
