import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { idOf, innerRowsOf, isYes, recordOf, recordsOf, rowsOf, textOf } from './answers'
import type { ChatKind } from './chatGroup'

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

/** One question, and what was answered. */
export interface FollowUpField {
  /** The question. */
  ZDMC: string
  /** A `followUpFieldType`. */
  ZDLXBH: number | string
  /** "1" where an answer is required. */
  SFBT: number | string
  /** The answer to a question for a text, a number or a day. */
  XXNR?: string | null
  /** For a single choice: the `ZDXXBH` of the chosen option. */
  XXBH?: number | string | null
  /** The options of a choice. */
  zdxxxx: FollowUpOption[]
}

interface FollowUpOption {
  ZDXXBH: number | string
  /** The text of the option. */
  XXMC: string
  IsChecked: boolean
}

/** A filled questionnaire in a list. */
export interface FollowUpRecord {
  /** Its id. */
  SJBH: number | string
  /** Title. */
  BBMC: string
  /** Number of questions. */
  ZDZS: number
  /** Who has filled it in, and when. */
  CZYH: string
  CZSJ: string
}

/** `pageIndex` counts from 1. */
interface Page {
  pageSize: number
  pageIndex: number
}

/** Follow-up questionnaires. */
export const followUpReportEndpoints = {
  GetReportList: endpoint.get<Page, FollowUpTemplate[]>('/FollowUpReport/GetReportList/', recordsOf),
  /** The questions of a questionnaire. */
  GetRerpotFiled: endpoint.get<{ reportId: number | string }, FollowUpField[]>(
    '/FollowUpReport/GetRerpotFiled/',
    fieldsOf,
  ),
  /** Sends all questions in their order, with the answers in them. `type` says in which chat the counselor is told. */
  SavePatientReport: endpoint.post<
    { reportId: number | string; reportData: readonly FollowUpField[]; type: ChatKind },
    void
  >('/FollowUpReport/SavePatientReport/'),
  GetPatientReportList: endpoint.get<Page & { bbsUserId: BbsuserId }, FollowUpRecord[]>(
    '/FollowUpReport/GetPatientReportList/',
    recordsOf,
  ),
  /** The questions and answers of a filled questionnaire. */
  GetPatientReportInfo: endpoint.get<{ dataId: number | string; bbsUserId?: BbsuserId }, FollowUpField[]>(
    '/FollowUpReport/GetPatientReportInfo/',
    fieldsOf,
  ),
  /** Finds the answers to a questionnaire that was sent as a chat card. `Id` is the card's `ExtraId`. */
  GetChatMessageReportInfo: endpoint.get<{ Id: number | string }, { DataId: number | string; UserId: BbsuserId }>(
    '/FollowUpReport/GetChatMessageReportInfo/',
    recordOf,
  ),
  /** What all patients of the logged-in counselor have filled in. */
  GetDoctorCustomReportList: endpoint.get<Page, FollowUpRecord[]>(
    '/FollowUpReport/GetDoctorCustomReportList/',
    recordsOf,
  ),
}

/** Questions and options keep all their other fields, since the server wants them back with the answers. */
function fieldsOf(answer: unknown): FollowUpField[] {
  return rowsOf(answer).map((row) => ({
    ...row,
    ZDMC: textOf(row.ZDMC),
    ZDLXBH: idOf(row.ZDLXBH),
    SFBT: idOf(row.SFBT),
    XXNR: textOf(row.XXNR),
    XXBH: idOf(row.XXBH),
    zdxxxx: innerRowsOf(row.zdxxxx).map((option) => ({
      ...option,
      ZDXXBH: idOf(option.ZDXXBH),
      XXMC: textOf(option.XXMC),
      IsChecked: isYes(option.IsChecked),
    })),
  }))
}
