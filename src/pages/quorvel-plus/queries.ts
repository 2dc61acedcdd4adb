import { isYes } from '@/api/answers'
import { id, optional, type QueriesOf, type QueryTable } from '@/platform/query'

/** Only a clear yes tells of a payment. Anything else is an ordinary visit. */
const isPaid = { read: isYes }

export const queries = {
  /** With both, the user comes back from paying this order. The shop then says whether it is paid. */
  '/pages/quorvel-plus/quorvel-plus': { isPay: optional(isPaid), orderId: optional(id<string>()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
