/*
 * Gives the parameters of the form that adds advice: `BbsuserId` is required, `yhbh` may be left
 * out, and `pageUrl` learns both through `PageQueries`.
 */
import type { BbsuserId, UserId } from '@/common/ids'
import { id, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  '/pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-add/doctor-patient-plan-suggest-add': {
    BbsuserId: id<BbsuserId>(),
    yhbh: optional(id<UserId>()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
