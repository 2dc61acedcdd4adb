import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** `color` is the title bar's. */
  '/pages/web/zeph-share/index': { url: optional(text()), color: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
