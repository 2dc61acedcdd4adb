import type { MeterNumber } from '@/common/ids'
import { number, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** The meter that is to join the network, where the opener knows it. */
  '/pages/common/config-net/common-config-net/common-config-net': { deviceNumber: optional(text<MeterNumber>()) },
  /** The points that can still be earned today. */
  '/pages/common/sign/common-sign-explain/common-sign-explain': { noRewardHedian: optional(number()) },
  /** The group of tasks whose rules are shown. */
  '/pages/common/task/task-explain/task-explain': { groupName: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
