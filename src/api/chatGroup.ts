import { endpoint } from '@/common/endpoint'

/** How patient and counselor talk: 1 in a private chat, 2 in a group chat, 0 not at all. */
export type ChatKind = 0 | 1 | 2

/** Group chats (new API). */
export const chatGroupEndpoints = {
  getChatType: endpoint<{ patbbsid: number; docbbsid: number }, ChatKind>('/ChatGroupMessage/getChatType'),
  /** The ids of the group chats of these patients, by their community user ids. */
  GetChatGorupByUserId: endpoint<number[], number[]>('/ChatGroupMessage/GetChatGorupByUserId'),
}
