import type { GlucoseMeterBinding } from '@/api/setting'
import { optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  '/pages/my/setting/unbind-device/unbind-device': {
    number: text(),
    img: optional(text()),
    name: optional(text()),
    type: optional(text<GlucoseMeterBinding['type']>()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
