/*
 * Declares the query parameters of the video helper page and merges them into `PageQueries`, so
 * that the navigation types know them; only `Url` is required.
 */
import { number, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** The fields of a `Tip`. */
  '/pages/index/helper/doctor-video-helper/doctor-video-helper': {
    Url: text(),
    Title: optional(text()),
    ConverImage: optional(text()),
    ShareImage: optional(text()),
    Id: optional(number()),
    Image: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
