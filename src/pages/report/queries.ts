import type { BbsuserId } from '@/common/ids'
import { asGiven, oneOf, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  '/pages/report/report-info/report-info': {
    /** 0 fills in, 2 previews the questionnaire `id`; 1 shows the filled one `dataId`. */
    type: oneOf(0, 1, 2),
    id: optional(asGiven()),
    dataId: optional(asGiven()),
    bbsUserId: optional(asGiven<BbsuserId>()),
  },
  /** Without a patient a counselor sees those of all patients, a patient his own. */
  '/pages/report/patient-report-list/patient-report-list': { bbsUserId: optional(asGiven<BbsuserId>()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
