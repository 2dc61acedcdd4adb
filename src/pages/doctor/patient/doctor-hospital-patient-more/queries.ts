import type { BbsuserId } from '@/common/ids'
import { id, type QueriesOf, type QueryTable } from '@/platform/query'

/** `yhbh` is the patient's community user id. */
const patient = { yhbh: id<BbsuserId>() }

export const queries = {
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-list-by-more/doctor-hospital-glucose-list-by-more':
    patient,
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-table-by-more/doctor-hospital-glucose-table-by-more':
    patient,
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-line-by-more/doctor-hospital-glucose-line-by-more':
    patient,
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
