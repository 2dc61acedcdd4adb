import type { BbsuserId } from '@/common/ids'
import { id, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** Whose values a counselor reads; a patient reads the own ones, whatever is given. */
  '/pages/body-physical/body-physical-list/body-physical-list': {
    bbsid: optional(id<BbsuserId>()),
    isSelf: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
