/*
 * Gives the parameters of the three pump pages. All take the optional pump number; the data page
 * adds the user, the mode page a mode to start with, and the history page a `type` that has to be
 * one of `pumpHistoryTypes`.
 */
import type { PumpMode } from '@/api/vexaPump'
import type { UserId } from '@/common/ids'
import { pumpHistoryTypes } from '@/components/common/pump/pumpHistories'
import { asGiven, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** The pump's number; left out if the patient has no pump. */
const pump = { number: optional(text()) }

export const queries = {
  '/pages/doctor/patient/doctor-vexapump/vexapump-data/vexapump-data': { ...pump, UserId: optional(asGiven<UserId>()) },
  '/pages/doctor/patient/doctor-vexapump/vexapump-data-mode/vexapump-data-mode': {
    ...pump,
    mode: optional(number<PumpMode>()),
  },
  '/pages/doctor/patient/doctor-vexapump/vexapump-data-history/vexapump-data-history': {
    ...pump,
    type: oneOf(...pumpHistoryTypes),
  },
} satisfies QueryTable

/**
 * Lets `pageUrl` check these routes and their parameters by type.
 */
declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
