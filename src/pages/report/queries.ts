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
  /** Without a patient, counselors see the questionnaires of all patients, and patients their own. */
  '/pages/report/patient-report-list/patient-report-list': { bbsUserId: optional(asGiven<BbsuserId>()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
