import type { BbsuserId } from '@/common/ids'
import { id, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** "doctor": a counselor's own records; "doctorManagePatient": those of the patient `BbsuserId`. */
  '/pages/ppscale/ppscale-data-list/ppscale-data-list': {
    type: optional(oneOf('patient', 'doctor', 'doctorManagePatient')),
    BbsuserId: optional(id<BbsuserId>()),
  },
  '/pages/ppscale/ppscale-data-detail/ppscale-data-detail': { id: number() },
  /** `searchType` 0 finds a scale and binds it, 1 measures with the bound one. Height is in cm, age in years. */
  '/pages/ppscale/ppscale-device-bind/ppscale-device-bind': {
    searchType: oneOf(0, 1),
    bleAddress: optional(text()),
    height: optional(text()),
    sex: optional(text()),
    age: optional(text()),
  },
  '/pages/ppscale/ppscale-device-info/ppscale-device-info': {
    bleAddress: text(),
    bleName: optional(text()),
    bleType: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
