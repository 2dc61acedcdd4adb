import type { GlucoseRecord } from '@/api/glucose'
import type { BbsuserId } from '@/common/ids'
import { id, json, number, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  /** The id, or a whole reading of which only the id counts: the rest may be out of date. */
  '/pages/glucose/glucose-alter/glucose-alter': {
    xtbh: optional(number()),
    glucose: optional(json<GlucoseRecord>('xtbh')),
  },
  /** The patient whose programme it is; the user's own without it. */
  '/pages/glucose/glucose-control-program/glucose-control-program': { bbsUserId: optional(id<BbsuserId>()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
