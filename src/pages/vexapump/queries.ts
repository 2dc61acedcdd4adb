import { pumpHistoryTypes } from '@/components/common/pump/pumpHistories'
import { oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** The bound pump. Both are missing if none is bound. */
const pump = { bleAddress: optional(text()), bleName: optional(text()) }

export const queries = {
  '/pages/vexapump/vexapump-data-mode/vexapump-data-mode': { ...pump, number: optional(text()) },
  '/pages/vexapump/vexapump-data-history/vexapump-data-history': {
    ...pump,
    number: optional(text()),
    type: oneOf(...pumpHistoryTypes),
  },
  '/pages/vexapump/vexapump-device-manage/vexapump-device-manage': pump,
  '/pages/vexapump/vexapump-device-info/vexapump-device-info': pump,
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
