import type { Meal } from '@/api/diet'
import type { BbsuserId } from '@/common/ids'
import { asGiven, id, json, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

const meal = json<Meal>('nid', 'foods', 'foodImg')

export const queries = {
  /** A counselor reads the diet of the patient `BbsuserId`. */
  '/pages/bite/bite-list/bite-list': {
    type: optional(oneOf('patient', 'doctorManagePatient')),
    BbsuserId: optional(id<BbsuserId>()),
  },
  /** A meal with its day and the id of that day's record. */
  '/pages/bite/bite-detail/bite-detail': { biteInfo: meal, dateInfo: text(), nid: asGiven<number | string>() },
  /** The meal to change; without all three a new one is entered. */
  '/pages/bite/bite-add/bite-add': {
    biteInfo: optional(meal),
    dateInfo: optional(text()),
    nid: optional(asGiven<number | string>()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
