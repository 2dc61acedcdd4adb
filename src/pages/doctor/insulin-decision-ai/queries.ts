import type { InsulinDrugorder } from '@/api/insulinPlan'
import type { BbsuserId, UserId } from '@/common/ids'
import { asGiven, id, json, number, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  '/pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce': {
    ReviewState: optional(number()),
  },
  '/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main': {
    BbsuserId: id<BbsuserId>(),
    name: optional(text()),
    UserId: asGiven<UserId>(),
  },
  '/pages/doctor/insulin-decision-ai/insulin-personal-Info/insulin-personal-Info': {
    BbsuserId: id<BbsuserId>(),
    UserId: optional(asGiven<UserId>()),
    name: optional(text()),
  },
  '/pages/doctor/insulin-decision-ai/insulin-decision-list/insulin-decision-list': {
    BbsuserId: id<BbsuserId>(),
    UserId: optional(asGiven<UserId>()),
    name: optional(text()),
  },
  '/pages/doctor/insulin-decision-ai/insulin-decision-insert/insulin-decision-insert': {
    BbsuserId: id<BbsuserId>(),
    name: optional(text()),
  },
  '/pages/doctor/insulin-decision-ai/insulin-decision-info/insulin-decision-info': {
    insulinInfo: json<InsulinDrugorder>('id', 'Bbsid'),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
