import { isYes } from '@/api/answers'
import { id, optional, type QueriesOf, type QueryTable } from '@/platform/query'

/** Whatever does not say that a payment went through is an ordinary visit. */
const isPaid = { read: isYes }

export const queries = {
  /** Where the user comes back from paying an order; the shop has the last word on it. */
  '/pages/quorvel-plus/quorvel-plus': { isPay: optional(isPaid), orderId: optional(id<string>()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
