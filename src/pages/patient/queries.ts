import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  '/pages/patient/patient-bloodpressure-device/patient-bloodpressure-device': { IMEI: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
