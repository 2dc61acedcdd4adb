import { type ChatMessage, readChatMessage } from '@/common/chatTypes'
import { endpoint } from '@/common/endpoint'
import { type BbsuserId, bbsuserId, type UserId, userId } from '@/common/ids'
import { checkEmpty, isDoctor } from '@/common/storage'
import { idOf, isRow, isSet, numberOf, recordOrNull, recordsOf, rowIfAny, rowsOf, textOf, withTexts } from './answers'
import type { ChatKind } from './chatGroup'

/** A patient's counselor; the ids are 0 while none is bound. */
export interface BoundConsultant {
  /** User number. */
  id: UserId
  /** Community user id, which is also the chat id. */
  bbsId: BbsuserId
  name: string
  hospitalName: string
}

function readConsultant(answer: unknown): BoundConsultant {
  const row = rowIfAny(answer)
  const idIn = (field: unknown) => (checkEmpty(field) ? 0 : idOf(field))
  return {
    ...withTexts(row, 'name', 'hospitalName'),
    id: userId(idIn(row.id)),
    bbsId: bbsuserId(idIn(row.bbsId)),
  }
}

/** Private chats. */
export const chatEndpoints = {
  getBindConsultantInfo: endpoint.getNew<void, BoundConsultant>('/UserChat/getBindConsultantInfo', readConsultant),
  /** The number of a counselor's unread messages. */
  GetDoctorUnreadCount: endpoint.get<void, { Count: number } | null>(
    '/UserChat/GetDoctorUnreadCount/2.9.3',
    recordOrNull,
  ),
  /** The number of a patient's unread messages. */
  GetPatientChatContactList: endpoint.get<void, { UnreadCount: number } | null>(
    '/UserChat/GetPatientChatContactList/2.9.3',
    recordOrNull,
  ),
}

/** One conversation as the lists show it. */
export interface ChatSession {
  ChatNid: number | string
  /** 1 for a private chat, else a group. */
  SenderType: ChatKind
  /** Chat id of the other person, or the id of the group. */
  SenderId: BbsuserId
  SenderName: string
  /** Address of the picture, may be empty. */
  SenderImg: string
  /** Whether it has unread messages. */
  UnreadMessage: boolean
  LastMessage?: { SendUserName: string; SendContent: string; SendDate: string }
}

/** Whether the user may write in a conversation. */
export interface ChatState {
  state: boolean
  /** Shown in place of the input bar if they may not. */
  msg: string
}

/** Names a conversation to the server, with the values that the conversation lists give. */
export interface ChatSender {
  SenderId?: BbsuserId | number
  SenderType?: ChatKind
}

declare module '@/common/events' {
  interface AppEvents {
    /** The user has read a conversation, and the server has been told. */
    chatRead: ChatSender
  }
}

/** Up to `size` messages before `time`, or the latest ones when it is empty; oldest first. */
export interface HistoryPage {
  size: number
  time: string
}
type PrivateHistoryPage = HistoryPage & { bbsid: BbsuserId }

const messagesOf = (answer: unknown): ChatMessage[] =>
  rowsOf(answer)
    .map(readChatMessage)
    .filter(({ Type }) => Type)

/** The user may write unless the server says no. */
const chatStateOf = (answer: unknown): ChatState =>
  isRow(answer) ? { state: isSet(answer.state ?? true), msg: textOf(answer.msg) } : { state: true, msg: '' }

const sessionsOf = (answer: unknown): ChatSession[] =>
  rowsOf(answer).map((row) => ({
    ...withTexts(row, 'SenderName', 'SenderImg'),
    ChatNid: idOf(row.ChatNid),
    SenderId: idOf(row.SenderId),
    SenderType: (numberOf(row.SenderType) ?? 2) as ChatKind,
    UnreadMessage: isSet(row.UnreadMessage),
  }))

const endpointsOf = (role: 'consultantchat' | 'patientchat') => ({
  getChatList: endpoint.getNew<void, ChatSession[]>(`/${role}/getChatList`, sessionsOf),
  readMessage: endpoint.postNew<{ chatType?: ChatKind; senderId?: ChatSender['SenderId'] }, void>(
    `/${role}/readMessage`,
  ),
  getChatState: endpoint.getNew<{ senderid?: ChatSender['SenderId']; sendertype?: ChatKind }, ChatState>(
    `/${role}/getChatState`,
    chatStateOf,
  ),
  getPrivateChatRecord: endpoint.getNew<PrivateHistoryPage, ChatMessage[]>(`/${role}/getPrivateChatRecord`, messagesOf),
  getChatGroupRecord: endpoint.getNew<HistoryPage & { groupid: number | string }, ChatMessage[]>(
    `/${role}/getChatGroupRecord`,
    messagesOf,
  ),
  /** The conversation with the assistant. */
  getAssistantChatRecord: endpoint.getNew<PrivateHistoryPage, ChatMessage[]>(
    `/${role}/getAssistantChatRecord`,
    messagesOf,
  ),
})

export const consultantChatEndpoints = {
  ...endpointsOf('consultantchat'),
  /** The conversations of one of the counselor's patients. */
  getPatientChatList: endpoint.getNew<{ patbbsid: BbsuserId }, ChatSession[]>(
    '/consultantchat/getPatientChatList',
    sessionsOf,
  ),
}
export const patientChatEndpoints = endpointsOf('patientchat')

/** The endpoints for the role that the user has. */
export const roleChatEndpoints = () => (isDoctor() ? consultantChatEndpoints : patientChatEndpoints)

/** One of a counselor's common phrases. */
export interface FastReply {
  /** Id. */
  dybh: number
  /** The phrase. */
  dynr: string
  /** The counselor to whom it belongs; 0 for a phrase of the system, which cannot be deleted. */
  docid: UserId
}

export const chatDetail = {
  /** The address of somebody's picture. */
  GetUserHeadImageByBbsUserId: endpoint.post<{ bbsuserid: BbsuserId }, string>(
    '/UserHeadImage/GetUserHeadImageByBbsUserId/2.9.3',
    textOf,
  ),
  FastReplyList: endpoint.post<void, FastReply[]>('/DoctorChatFastReply/FastReplyList/2.9.3', recordsOf),
  SetFastReply: endpoint.post<{ ChatPhrase: string }, void>('/DoctorChatFastReply/SetFastReply/2.9.3'),
  DelFastReply: endpoint.post<{ ChatPhraseID: number }, void>('/DoctorChatFastReply/DelFastReply/2.9.3'),
}
