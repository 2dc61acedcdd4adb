import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** The storage key of the offered update. */
  '/pages/update/upgrade-popup': { local_storage_key: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
