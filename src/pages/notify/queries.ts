/*
 * Lists the query parameters of the notify pages with the way each is read, and merges their types
 * into the navigation module's PageQueries.
 */
import type { SystemMessage } from '@/api/notify'
import type { BbsuserId } from '@/common/ids'
import { asGiven, json, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/**
 * With satisfies, each entry keeps its exact type, which QueriesOf needs below.
 */
export const queries = {
  '/pages/notify/notify-list': { type: optional(text()) },
  '/pages/notify/notify-details': { sysData: json<SystemMessage>('Message') },
  '/pages/notify/notify-duolin/notify-letter-details': { toUserId: asGiven<BbsuserId>() },
  /** A `ChatKind`: 1 lists a counselor's patients, 2 the user's groups. */
  '/pages/notify/notify-chat': { type: oneOf(1, 2) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
