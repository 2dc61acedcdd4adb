import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { idOf, isRow, numberOf, numbers, recordsOf, type Row, rowsOf, textOf, texts } from './answers'
import { chatEndpoints } from './chat'

/** 1 comments, 2 praises, 3 private letters, 4 system, 5 trade, 6 logistics. */
export type NotificationClass = 1 | 2 | 3 | 4 | 5 | 6

/** How many notices of each kind are unread, and the latest one of each. Times are date-time texts. */
export interface MessageClassSummary {
  DuoLinCount: number
  SysCount: number
  TradeOrderCount: number
  TrafficOrderCount: number
  /** May hold "<br/>" and "<p>". */
  SysInfo: string
  SysAddTime: string
  /** `TradeInfo` and `trafficInfo`: an order notice as JSON text, or empty. */
  TradeInfo: string
  TradeAddTime: string
  trafficInfo: string
  TrafficAddTime: string
}

export interface SystemMessage {
  ID: number | string
  /** A text with "<br/>" and "<p>"; about trade and logistics an order notice as JSON text. */
  Message: string
  PDate: string
}

/** A notice about an order in the shop. */
export interface OrderNotice {
  Title: string
  ProName: string
  ProImg: string
  OrderID: number | string
  /** How many suppliers the order has. With one, the notice opens the order itself. */
  SupplierCount: number
}

/** A kind of reaction to the user's posts, such as comments. */
interface InteractionClass {
  ID: number
  Img: string
  Title: string
  NotReadCount: number
}

/** A comment or a praise. */
export interface InteractionMessage {
  Photo: string
  Username: string
  AddTime: string
  /** The comment. */
  Info: string
  /** Picture, title and id of the article. */
  HeadImg: string
  Title: string
  articleid: number
}

interface LetterPartner {
  UserId: BbsuserId
  Photo: string
  Username: string
  LatestTime: string
}

export interface LetterMessage {
  /** The writer. */
  UserId: BbsuserId
  /** Head pictures: the logged-in user's, then the other person's. */
  Userheadimg: string
  toUserIdheadimg: string
  Info: string
  AddTime: string
}

/** A patient with whom a counselor has talked. */
export interface PatientContact {
  /** Chat id. */
  ToUserId: BbsuserId
  ToUserName: string
  /** The counselor's own name for the patient, may be empty. */
  ToUserRemark?: string | null
  /** Address of the picture, may be empty. */
  HeadImage: string
  /** Text, type and time of the last message. */
  Content: string
  Type: number
  LastTime: string
  UnreadCount: number
}

/** Notices, and what happens around the user's posts in the community. */
export const notify = {
  SysMessageList: endpoint.post<{ classId: NotificationClass; pageIndex: number; pageSize: number }, SystemMessage[]>(
    '/SysMessage/GetSysMessageList/2.9.3/',
    (answer) =>
      rowsOf(answer).map(({ ID, Message, PDate }) => ({
        ID: textOf(ID),
        Message: textOf(Message),
        PDate: textOf(PDate),
      })),
  ),
  /** The first row counts; there may be none. */
  MessageClassIndex: endpoint.post<void, { Table1: MessageClassSummary[] }>(
    '/SysMessage/MessageClassIndex/2.9.3/',
    (answer) => ({ Table1: (isRow(answer) ? rowsOf(answer.Table1) : []).map(readSummary) }),
  ),
  MessageClass: endpoint.post<void, InteractionClass[]>('/SysMessage/MessageClass/2.9.3/', recordsOf),
  GetMessageList: endpoint.post<{ classId: 1 | 2; type: 0 }, InteractionMessage[]>(
    '/SysMessage/CommentAndPraiseMessageList/2.9.3/',
    recordsOf,
  ),
  GetUserLetter: endpoint.post<void, LetterPartner[]>('/SysMessage/GetUserLetter/2.9.3/', recordsOf),
  GetUserMessageList: endpoint.post<{ toUserId: BbsuserId }, LetterMessage[]>(
    '/SysMessage/GetUserMessageList/2.9.3/',
    recordsOf,
  ),
  AddUserMessage: endpoint.post<{ toUserId: BbsuserId; content: string }, void>('/SysMessage/SendPrivateLstter/2.9.3/'),
  /** `pageIndex` counts from 1. */
  GetDoctorChatContactList: endpoint.get<{ pageIndex: number; pageSize: number }, PatientContact[]>(
    '/UserChat/GetDoctorChatContactList/2.9.3',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...row,
        ToUserId: idOf(row.ToUserId),
        ...texts(row, 'ToUserName', 'HeadImage', 'Content', 'LastTime'),
        ...numbers(row, 'Type', 'UnreadCount'),
      })),
  ),
  DeleteDoctorChatContact: endpoint.post<{ bbsUserId: BbsuserId }, void>('/UserChat/DeleteDoctorChatContact/2.9.3'),
  ...chatEndpoints,
}

function readSummary(row: Row): MessageClassSummary {
  const count = (name: string) => numberOf(row[name]) ?? 0
  return {
    DuoLinCount: count('DuoLinCount'),
    SysCount: count('SysCount'),
    TradeOrderCount: count('TradeOrderCount'),
    TrafficOrderCount: count('TrafficOrderCount'),
    SysInfo: textOf(row.SysInfo),
    SysAddTime: textOf(row.SysAddTime),
    TradeInfo: textOf(row.TradeInfo),
    TradeAddTime: textOf(row.TradeAddTime),
    trafficInfo: textOf(row.trafficInfo),
    TrafficAddTime: textOf(row.TrafficAddTime),
  }
}

/** Undefined for a text that is no notice. */
export function readOrderNotice(text: string): OrderNotice | undefined {
  try {
    const notice: unknown = JSON.parse(text)
    if (!isRow(notice)) return undefined
    return {
      Title: textOf(notice.Title),
      ProName: textOf(notice.ProName),
      ProImg: textOf(notice.ProImg),
      OrderID: textOf(notice.OrderID),
      SupplierCount: numberOf(notice.SupplierCount) ?? 0,
    }
  } catch {
    return undefined
  }
}

/** The lines of a system notice without their tags; nothing in them is ever run or loaded. */
export function noticeLines(message: string): string[] {
  const lines = message.split(/<br\s*\/?>|<p\b[^>]*>/i)
  return lines.map((line) => new DOMParser().parseFromString(line, 'text/html').body.textContent.trim())
}
