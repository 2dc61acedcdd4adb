import type { GlucoseMeterBinding } from '@/api/glucoseMeter'
import { number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

export const queries = {
  /** The user's data, as the opener shows them. */
  '/pages/my/setting/user-setting/user-setting': {
    headimg: optional(text()),
    name: optional(text()),
    integral: optional(number()),
  },
  '/pages/my/setting/unbind-device/unbind-device': {
    number: text(),
    img: optional(text()),
    name: optional(text()),
    type: optional(text<GlucoseMeterBinding['type']>()),
  },
  /** `type` is the number of the meter's guide, from 1; 0 is a model without a guide. `name` is the meter's. */
  '/pages/my/setting/explain-device/explain-device': { type: optional(number()), name: optional(text()) },
  '/pages/my/setting/help-video/help-video': { type: optional(number()), name: optional(text()) },
  '/pages/my/setting/help-question/help-question': { type: optional(number()) },
  '/pages/my/setting/user-avatar/user-avatar': {
    /** Address of the present head picture. */
    headImage: optional(text()),
  },
  '/pages/my/setting/user-avatar-cropper/user-avatar-cropper': {
    /** Side of the picture that comes out, in its own pixels. */
    destWidth: optional(number()),
    /** Side of the cut box on the screen, in px. */
    rectWidth: optional(number()),
    fileType: optional(oneOf('jpg', 'png')),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
