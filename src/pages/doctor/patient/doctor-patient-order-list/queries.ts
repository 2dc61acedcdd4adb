/*
 * Gives the query parameters of the patient's order list, all optional, and of the order detail,
 * which needs its `orderid`, and merges them into the `PageQueries` of the navigation module.
 */
import type { AdminUserId, SsoId } from '@/common/ids'
import { asGiven, id, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  '/pages/doctor/patient/doctor-patient-order-list/doctor-patient-order-list': {
    ssoUserId: optional(asGiven<SsoId>()),
    adminUserId: optional(asGiven<AdminUserId>()),
    patientName: optional(text()),
  },
  '/pages/doctor/patient/doctor-patient-order-detail/doctor-patient-order-detail': { orderid: id<string>() },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
