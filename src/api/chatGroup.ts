import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { countOf, idOf, listOf, numbers, recordsOf, rowOf, rowsOf, texts } from './answers'

/** How patient and counselor talk: 1 in a private chat, 2 in a group chat, 0 not at all. */
export type ChatKind = 0 | 1 | 2

export interface ChatGroupMember {
  /** Community user id. */
  UserId: BbsuserId
  Name: string
  HeadImage: string
  Role: string | number
}

export interface ChatGroupInfo {
  Id: number
  GroupName: string
  GroupIntro: string
  /** Community user id of the patient for whom the group was made. */
  PatientUserId: BbsuserId
}

/** A group chat with its last message. */
export interface GroupChatSummary {
  GroupId: number
  GroupName: string
  /** Address of the group's picture, may be empty. */
  HeadImage: string
  /** Who sent the last message. */
  UserName: string
  Content: string
  Type: number
  LastTime: string
  UnreadCount: number
}

function readGroup(answer: unknown): ChatGroupInfo {
  const row = rowOf(answer)
  return {
    ...row,
    ...numbers(row, 'Id'),
    ...texts(row, 'GroupName', 'GroupIntro'),
    PatientUserId: idOf(row.PatientUserId),
  }
}

/** Group chats. */
export const chatGroup = {
  GetGroupUserList: endpoint.getNew<{ groupId: number | string }, ChatGroupMember[]>(
    '/ChatGroupMessage/GetGroupUserList',
    recordsOf,
  ),
  UpdateChatGroupName: endpoint.postNew<{ groupId: number; groupName: string }, void>(
    '/ChatGroupMessage/UpdateChatGroupName',
  ),
  UpdateChatGroupIntro: endpoint.postNew<{ groupId: number; groupIntro: string }, void>(
    '/ChatGroupMessage/UpdateChatGroupIntro',
  ),
  GetChatGroupInfo: endpoint.getNew<{ groupId: number | string }, ChatGroupInfo>(
    '/ChatGroupMessage/GetChatGroupInfo',
    readGroup,
  ),
  /** `pageIndex` counts from 1. */
  GetUserGroupLastMessage: endpoint.getNew<{ pageIndex: number; pageSize: number }, GroupChatSummary[]>(
    '/ChatGroupMessage/GetUserGroupLastMessage',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...row,
        ...numbers(row, 'GroupId', 'Type', 'UnreadCount'),
        ...texts(row, 'GroupName', 'HeadImage', 'UserName', 'Content', 'LastTime'),
      })),
  ),
  /** How these two talk, by their community user ids. Without ids: how the logged-in user and their counselor talk. */
  getChatType: endpoint.getNew<{ patbbsid?: BbsuserId; docbbsid?: BbsuserId }, ChatKind>(
    '/ChatGroupMessage/getChatType',
    (answer) => countOf(answer) as ChatKind,
  ),
  /** The ids of the group chats of these patients, by their community user ids. */
  GetChatGorupByUserId: endpoint.postNew<BbsuserId[], number[]>('/ChatGroupMessage/GetChatGorupByUserId', (answer) =>
    listOf(answer).map(countOf),
  ),
}
