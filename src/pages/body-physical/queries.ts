import type { BbsuserId } from '@/common/ids'
import { id, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** The patient whose values a counselor reads. Patients always read their own. */
  '/pages/body-physical/body-physical-list/body-physical-list': {
    bbsid: optional(id<BbsuserId>()),
    isSelf: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
