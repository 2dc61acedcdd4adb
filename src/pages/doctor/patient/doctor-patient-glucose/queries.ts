import type { BbsuserId, UserId } from '@/common/ids'
import { id, optional, type QueriesOf, type QueryTable } from '@/platform/query'

/** `yhbh` and `UserId` are both the patient's user number. */
export const queries = {
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-list-by-more/doctor-patient-glucose-list-by-more':
    { yhbh: id<UserId>(), BbsuserId: optional(id<BbsuserId>()) },
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-line-by-more/doctor-patient-glucose-line-by-more':
    { yhbh: id<UserId>() },
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-table-by-more/doctor-patient-glucose-table-by-more':
    { UserId: id<UserId>(), BbsuserId: optional(id<BbsuserId>()) },
  '/pages/doctor/patient/doctor-patient-glucose-statistics/doctor-patient-glucose-statistics': { yhbh: id<UserId>() },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
