import type { ChatGroupInfo, ChatGroupMember, ChatKind } from '@/api/chatGroup'
import type { BbsuserId } from '@/common/ids'
import { asGiven, json, number, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** How the server's lists name a conversation. Some screens open a chat knowing only the other person's id. */
const sender = { SenderId: optional(asGiven<BbsuserId>()), SenderType: optional(number<ChatKind>()) }

export const queries = {
  '/pages/chat/chat-detail/chat-detail': {
    toUserName: optional(text()),
    /** The other person's chat id. */
    toUserId: asGiven<BbsuserId>(),
    ...sender,
    ChatNid: optional(asGiven()),
    SenderName: optional(text()),
  },
  /** The assistant's chat id is below 0. */
  '/pages/chat/chat-robot/chat-robot': { toUserName: optional(text()), toUserId: asGiven() },
  '/pages/chat/chat-group/chat-group': {
    /** The group's id; `SenderId` holds it, too. */
    id: asGiven(),
    SenderId: optional(asGiven<BbsuserId | number>()),
    SenderType: optional(number<ChatKind>()),
    ChatNid: optional(asGiven()),
    SenderName: optional(text()),
  },
  '/pages/chat/chat-group-user/chat-group-user': {
    userInfo: json<ChatGroupMember[]>(),
    groupInfo: json<ChatGroupInfo>('Id'),
  },
  '/pages/chat/chat-doctor-list/chat-doctor-list': {
    /** The patient whose conversations are listed. */
    patbbsid: asGiven<BbsuserId>(),
  },
  '/pages/chat/chat-report-list/chat-report-list': { dataType: optional(number()), selectData: optional(number()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
