import { flag, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  /** Whether the user comes back from a payment that went through. */
  '/pages/quorvel-plus/quorvel-plus': { isPay: optional(flag()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
