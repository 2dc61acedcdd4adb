import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** Where the update lies that is offered. */
  '/pages/update/upgrade-popup': { local_storage_key: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
