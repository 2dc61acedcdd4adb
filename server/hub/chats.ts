import type { ChatMessage } from '@/common/chatTypes'
import { type BbsuserId, bbsuserId, type Numeric, sameId } from '@/common/ids'
import { refusalCode, refuse } from '../core/refuse'
import { timeText } from '../world/times'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { perWorld } from '../world/collections'
import { addSampleChats } from './sampleChats'

/** The chat id of the automatic assistant. */
export const assistantId = bbsuserId(-999)

interface ChatGroup {
  id: number
  name: string
  intro: string
  patientId: Numeric<BbsuserId>
}

/** One conversation: of two people, of a group, or of one person with the assistant. */
export interface Chat {
  /** Chat ids of those who take part. */
  members: readonly Numeric<BbsuserId>[]
  group?: ChatGroup
  /** Oldest first. */
  messages: ChatMessage[]
  /** How many of the latest messages each member has not read. */
  unreadBy: Map<Numeric<BbsuserId>, number>
}

/** Every conversation of one world. */
export class Chats {
  readonly all: Chat[] = []

  constructor(private readonly world: World) {}

  /** The conversation of two people, which begins with its first message. */
  between(first: Numeric<BbsuserId>, second: Numeric<BbsuserId>): Chat {
    const known = this.all.find(({ group, members }) => !group && members.includes(first) && members.includes(second))
    return known ?? this.start([first, second])
  }

  withAssistant(user: Numeric<BbsuserId>): Chat {
    return this.between(user, assistantId)
  }

  /** The group, for one of its members. */
  group(id: number, member: Numeric<BbsuserId>): Chat {
    const chat = this.all.find(({ group, members }) => group?.id === id && members.includes(member))
    return chat ?? refuse(refusalCode.refused, '您不在该群聊中')
  }

  start(people: readonly Numeric<BbsuserId>[], group?: ChatGroup): Chat {
    const { users } = this.world
    /** A counselor whom the patient has left takes no part in their group any more. */
    function stays(id: Numeric<BbsuserId>): boolean {
      const patient = users.get(group?.patientId)
      return id === patient?.id || (patient?.role === '3' && sameId(patient.counselorId, id))
    }
    const chat: Chat = {
      get members() {
        return group ? people.filter(stays) : people
      },
      messages: [],
      unreadBy: new Map(),
      ...(group && { group }),
    }
    this.all.push(chat)
    return chat
  }

  /** Writes a message into a conversation. For everybody else it is unread. */
  add(
    chat: Chat,
    from: User,
    content: Partial<ChatMessage> & Pick<ChatMessage, 'Type'>,
    at = this.world.now(),
  ): ChatMessage {
    const message: ChatMessage = {
      Id: this.world.nextId(),
      FromUserId: from.id,
      FromUserName: from.name,
      FromUserHeadImg: from.avatar,
      FromUserAvatar: from.avatar,
      ...(chat.group
        ? { ChatType: 2, GroupId: chat.group.id }
        : { ChatType: 1, ToUserId: chat.members.find((id) => id !== from.id) }),
      CreateTime: timeText(at),
      ...content,
    }
    chat.messages.push(message)
    for (const id of chat.members) chat.unreadBy.set(id, (chat.unreadBy.get(id) ?? 0) + 1)
    chat.unreadBy.delete(from.id)
    return message
  }
}

/** Called with every new message. The hub passes it on to the members who are online. */
export const listenersOf = perWorld(() => new Set<(chat: Chat, message: ChatMessage) => void>())

/** Writes a message now. Members who are online get it at once. */
export function say(world: World, chat: Chat, from: User, content: Parameters<Chats['add']>[2]): void {
  const message = chatsOf(world).add(chat, from, content)
  for (const tell of listenersOf(world)) tell(chat, message)
}

/** How many messages somebody has not read in these conversations. */
export const unreadCount = (chats: readonly Chat[], { id }: User): number =>
  chats.reduce((count, { members, unreadBy }) => count + (members.includes(id) ? (unreadBy.get(id) ?? 0) : 0), 0)

/**
 * A page of the history as the app asks for it: the latest messages before a time, or the very latest. It may be longer
 * than asked: messages of one second stay together, for the next page begins before that second.
 */
export function messagesBefore({ messages }: Chat, time: string, size: number): ChatMessage[] {
  const older = messages.filter(({ CreateTime }) => !time || CreateTime < time)
  const oldest = older.at(-size)?.CreateTime ?? ''
  return older.filter(({ CreateTime }) => CreateTime >= oldest)
}

/** The conversations of a world, with its sample history. */
export const chatsOf = perWorld((world) => {
  const chats = new Chats(world)
  addSampleChats(chats, world)
  return chats
})
