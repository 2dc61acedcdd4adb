import type { GlucoseRecord } from '@/api/glucose'
import { json, number, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  /** The id, or a whole reading of which only the id counts: the rest may be out of date. */
  '/pages/glucose/glucose-alter/glucose-alter': {
    xtbh: optional(number()),
    glucose: optional(json<GlucoseRecord>('xtbh')),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
