import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'

/** A complaint or a suggestion. */
export interface FeedbackRecord {
  /** The community user id. In other records `yhbh` is the user number. */
  yhbh: BbsuserId
  /** When it was sent, "yyyy-MM-dd hh:mm:ss". */
  fksj: string
  /** The user's phone number. */
  fklx: string
  /** What the user has written. */
  fkxx: string
  status: 2
}

/** The record travels as its JSON text. */
export const FeedbackInfo = endpoint.post<{ fkxx: string }, void>('/AppAbout/FeedbackInfo/2.9.3/')
