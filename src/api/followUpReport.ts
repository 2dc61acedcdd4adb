import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'

/** A questionnaire that a counselor can send. */
export interface FollowUpTemplate {
  /** Its id. */
  BBBH: number | string
  /** Title and description. */
  BBMC: string
  BBSM: string
  /** Number of questions. */
  ZDZS: number
}

/** Follow-up questionnaires. */
export const followUpReportEndpoints = {
  /** `pageIndex` counts from 1. */
  GetReportList: endpoint.get<{ pageSize: number; pageIndex: number }, FollowUpTemplate[]>(
    '/FollowUpReport/GetReportList/',
  ),
  /** Where the answers to a questionnaire that was sent as a chat card are, by the card's `ExtraId`. */
  GetChatMessageReportInfo: endpoint.get<{ Id: number | string }, { DataId: number | string; UserId: BbsuserId }>(
    '/FollowUpReport/GetChatMessageReportInfo/',
  ),
}
