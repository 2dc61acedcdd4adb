import type { Exercise } from '@/api/sport'
import type { BbsuserId } from '@/common/ids'
import { asGiven, id, json, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

const exercise = json<Exercise>('sportNid')

export const queries = {
  /** A counselor reads the exercises of the patient `BbsuserId`. */
  '/pages/sport/sport-list/sport-list': {
    type: optional(oneOf('patient', 'doctorManagePatient')),
    BbsuserId: optional(id<BbsuserId>()),
  },
  /** An exercise with its day and the id of that day's record. */
  '/pages/sport/sport-detail/sport-detail': { sportInfo: exercise, dateInfo: text(), nid: asGiven<number | string>() },
  /** The exercise to change; without all three a new one is entered. */
  '/pages/sport/sport-add/sport-add': {
    sportInfo: optional(exercise),
    dateInfo: optional(text()),
    nid: optional(asGiven<number | string>()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
