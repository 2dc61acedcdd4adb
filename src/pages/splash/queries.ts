import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** `time`: seconds of the count-down, as the advert has them. */
  '/pages/splash/splash': { imagePath: text(), time: optional(text()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
