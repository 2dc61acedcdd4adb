import { endpoint } from '@/common/endpoint'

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
}
