import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** `id` is the patient's phone number. */
  '/pages/doctor/patient/doctor-patient-foot-pressure-list/doctor-patient-foot-pressure-list': { id: text() },
  /** A page of the foot-pressure service and the id of the report that it is to show. */
  '/pages/doctor/patient/doctor-patient-foot-pressure-report/doctor-patient-foot-pressure-report': {
    url: text(),
    id: text(),
    Type: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
