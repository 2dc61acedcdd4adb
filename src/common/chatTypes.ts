import type { BbsuserId, Numeric } from './ids'

/** The kinds of chat items. Cards have 4 to 999; a card whose code is not named here is shown, but opens nothing. */
export const chatMessageType = {
  text: 1,
  picture: 2,
  voice: 3,
  article: 4,
  product: 5,
  questionnaire: 6,
  videoArticle: 7,
  glucoseProgramme: 8,
  homeReport: 10,
  assistantAnswer: 1001,
} as const

/** One chat item, as the hub and the history give it and as the chat screens build it. */
export interface ChatMessage {
  /**
   * The server's number of the message. An item that a chat screen has added itself has none, and the placeholder of an
   * assistant's answer has 0.
   */
  Id?: number
  Type: number
  /** 2 for a message of a group; anything else is private. */
  ChatType?: number
  FromUserId: BbsuserId
  FromUserName?: string
  /** The remark that the viewer keeps for the sender. */
  FromUserRemark?: string
  /** The sender's picture in group chats. */
  FromUserAvatar?: string
  /** The sender's picture in private and assistant chats. */
  FromUserHeadImg?: string
  ToUserId?: BbsuserId
  GroupId?: number
  /** "yyyy-MM-dd hh:mm:ss", local time. */
  CreateTime: string
  /** Of a text or an assistant's answer. */
  Content?: string
  /** Address of a picture or voice note; on the sender's phone the local file. */
  FileUrl?: string
  /** Length of a voice note in whole seconds. */
  FileDescribe?: number
  /** Only cards have this and the next three. */
  Title?: string
  Describe?: string
  ExtraId?: number | string
  CoverImage?: string
  /** Phone only: ties a send to the hub's answer, and an assistant's placeholder to the pieces of its answer. */
  TempId?: number
  /** Phone only: false marks a failed send. */
  MessageStatus?: boolean
  /** Phone only: on its way to the hub, or waiting for a connection. */
  isUnderWay?: boolean
  /** Phone only: the hub has accepted it, so that the history has it. */
  isAccepted?: boolean
  /** Phone only: the send has failed without an answer, so that the message may have arrived all the same. */
  mayHaveArrived?: boolean
  /** Phone only: a time by the server's clock after which this one was written. */
  writtenAfter?: string
  /** Phone only: an assistant's placeholder that waits for its first piece. */
  IsLoading?: boolean
}

const ofPhone = [
  'TempId',
  'MessageStatus',
  'isUnderWay',
  'isAccepted',
  'mayHaveArrived',
  'writtenAfter',
  'IsLoading',
] satisfies (keyof ChatMessage)[] as string[]

/**
 * Reads a message as servers write it: a number may be a text, and null stands for what is missing. A card may also carry
 * along fields that were meant for its sender's phone alone; they are left out.
 */
export function readChatMessage(given: object): ChatMessage {
  const fields = Object.entries(given).filter(([name, value]) => value !== null && !ofPhone.includes(name))
  const message = Object.fromEntries(fields) as unknown as ChatMessage
  const CreateTime = String(message.CreateTime ?? '').replace('T', ' ') // times are compared as texts
  return { ...message, Type: Number(message.Type), CreateTime }
}

/** A card as it is sent. Fields that a chat screen has added for its own display are sent along. */
export interface ChatCard {
  Title: string
  Describe?: string
  /** The article, product or questionnaire that the card opens. */
  ExtraId?: number | string
  CoverImage?: string
  Type: number
  /** "yyyy-MM-dd hh:mm:ss" */
  CreateTime?: string
}

/** The hub's verdict on one send. */
export interface HubResponse {
  /** 0 when the hub accepted the send. */
  code: number
  /** Why it was refused. */
  msg?: string
  /** The `TempId` of the send; cards have none. */
  data?: number
}

/** The id of a group, as the sending screen has it. */
export type ChatGroupId = number | string

interface ToUser {
  /** The receiver; -1 when `ToUserList` names them. */
  ToUserId: Numeric<BbsuserId>
  ToUserList?: BbsuserId[]
}

interface ToGroups {
  GroupId: ChatGroupId[]
}

interface Sent {
  /** Comes back as `data` of the hub's answer. */
  TempId?: number
}

interface SentText extends Sent {
  Content: string
}

interface SentFile extends Sent {
  /** The file as Base64 text. */
  FileData: string
  /** A `chatMessageType`: picture or voice. */
  Type: number
  /** Length of a voice note in whole seconds. */
  FileDescribe?: number
}

interface SentCards {
  CardList: ChatCard[]
}

interface Question extends SentText {
  /** The `Id` of the message that the assistant is to answer. A message that was sent a moment ago has none yet. */
  SourceId?: number
}

/** Every method of the hub with its arguments. */
export interface HubCalls {
  /** Tells the hub which of its clients this is. */
  SetConnectedSourceAsync: ['APP']
  HealthCheck: []
  SendTextAsync: [ToUser & SentText]
  SendFileAsync: [ToUser & SentFile]
  SendCardAsync: [ToUser & SentCards]
  SendChatRobotTextAsync: [ToUser & Question]
  SendGroupTextAsync: [ToGroups & SentText]
  SendGroupFileAsync: [ToGroups & SentFile]
  SendGroupCardAsync: [ToGroups & SentCards]
  SendGroupRobotTextAsync: [ToGroups & Question]
}

/** What the hub sends by itself. */
export interface HubEvents {
  ResponseEventAsync: HubResponse
  ReceiveEventAsync: ChatMessage
  /** The next piece of an assistant's answer. */
  ReceiveRobotEventAsync: ChatMessage
}
