import { type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { formatDate, getServerTimeStamp } from '@/common/dateFormat'
import { type BbsuserId, sameId } from '@/common/ids'

const pauseMs = 300_000

/** Whether a message's time is shown above it: if it is the first, or comes at least five minutes after the one before. */
export function getMessageTime(message: ChatMessage, before: ChatMessage | undefined): boolean {
  return !before || !(minuteOf(message) - minuteOf(before) < pauseMs)
}

const minuteOf = ({ CreateTime }: ChatMessage): number => getServerTimeStamp(formatDate(CreateTime, 'yyyy-MM-dd hh:mm'))

/** Both `time` and `today` are by the servers' clock. */
export function formatMessageTime(time: string, today: string): string {
  return formatDate(time, formatDate(time, 'yyyy-MM-dd') === today ? 'hh:mm' : 'yyyy年MM月dd日 hh:mm')
}

/** The server's mark of an automatic reply, of which only counselors are told. */
const automatic = '[#ar]'

export function getFormatText(text: string, isForCounselor: boolean): string {
  return text.replace(automatic, isForCounselor ? '\n(此消息为系统自动发送)' : '')
}

/** Shown in lists for a message without a text, such as a picture or a voice note. */
export const noText = '[查看消息]'

/** What a list shows of the latest message. */
export const previewOf = (text?: string | null): string => getFormatText(text ?? '', false) || noText

export const isPrivate = ({ ChatType }: ChatMessage): boolean => Number(ChatType) !== 2

/** Some servers write a message's `GroupId` as a list with the id in it. */
export const isOfGroup = ({ GroupId }: ChatMessage, group: number | string): boolean =>
  String([GroupId].flat()[0]) === String(group)

export const isAssistant = ({ Type }: ChatMessage): boolean => Type >= chatMessageType.assistantAnswer
/** Never true for the assistant's answers: while one is coming in, its sender is the user who has asked. */
export const isWrittenBy = (message: ChatMessage, user: BbsuserId): boolean =>
  !isAssistant(message) && sameId(message.FromUserId, user)
export const isCard = ({ Type }: ChatMessage): boolean => Type >= chatMessageType.article && Type < 1000

/**
 * Joins a conversation on the screen with messages of the server, oldest first. Messages that are already there stay the
 * same objects. What this phone has sent since it opened the conversation has no number yet: if the server's messages
 * contain it, the item gets the server's number and time.
 */
export function joinMessages(list: readonly ChatMessage[], page: readonly ChatMessage[]): ChatMessage[] {
  const joined = [...list]
  const numbered = new Map(joined.filter(({ Id }) => Id).map((item) => [Number(item.Id), item]))
  const stands = new Map<ChatMessage, ChatMessage>()
  for (const message of page) {
    const known = message.Id && numbered.get(Number(message.Id))
    if (known) stands.set(message, known)
  }
  const others = page.filter((message) => !stands.has(message))
  // Finds what this phone has sent. The search begins with the latest message, since an older one may have the same text.
  // The assistant's answers follow in the order of their questions.
  for (const messages of [others.filter((message) => !isAssistant(message)).reverse(), others.filter(isAssistant)]) {
    const sent = new Set(unnumbered(joined))
    for (const [index, message] of messages.entries()) {
      const send = sendOf(message, [...sent], messages.slice(index + 1))
      if (!send) continue
      sent.delete(send)
      stands.set(message, Object.assign(send.item, numberedBy(message, send.item)))
    }
  }

  let place = 0
  const pageItems = page.map((message) => {
    const item = stands.get(message) ?? { ...message, MessageStatus: true }
    if (stands.has(message)) place = Math.max(place, joined.indexOf(item) + 1)
    else joined.splice(place++, 0, item)
    return item
  })
  // Messages may reach the server in another order than they were sent. Everybody else sees the server's order, so it holds
  // here, too.
  const inOrder = [...new Set(pageItems)]
  const places = inOrder.map((item) => joined.indexOf(item)).sort((one, other) => one - other)
  inOrder.forEach((item, index) => (joined[places[index]!] = item))
  return joined
}

interface Send {
  item: ChatMessage
  /** The time of the numbered message above it; empty without one. */
  since: string
}

/**
 * Whether the server's message is late enough to be this send. The server's clock counts whole seconds, so a message
 * of the same second as the one above the send may be older than the send. After a failed send such a
 * message does not count.
 */
function isInTime({ item, since }: Send, { CreateTime }: ChatMessage): boolean {
  const { writtenAfter = since, mayHaveArrived } = item
  return CreateTime > writtenAfter || (CreateTime === writtenAfter && !(item.writtenAfter && mayHaveArrived))
}

/** The items without a number that may have reached the server. */
function unnumbered(list: readonly ChatMessage[]): Send[] {
  let since = ''
  return list.flatMap((item) => {
    if (item.Id) since = item.CreateTime
    return item.Id || (item.MessageStatus === false && !item.mayHaveArrived) ? [] : { item, since }
  })
}

/**
 * Finds the send to which the server's message belongs, the last one of several with the same content. `left` are the
 * messages that are matched after this one. If they are too few for all sends that the hub has accepted, only
 * accepted sends are considered.
 */
function sendOf(message: ChatMessage, sent: readonly Send[], left: readonly ChatMessage[]): Send | undefined {
  const isOf = (send: Send) => (one: ChatMessage) => isInTime(send, one) && isSameSend(send.item, one)
  const fitting = sent.filter((send) => isOf(send)(message))
  const accepted = fitting.filter(({ item }) => !item.mayHaveArrived)
  const isEnoughLeft = accepted.every((send, index) => left.filter(isOf(send)).length >= accepted.length - index)
  const candidates = isEnoughLeft ? fitting : accepted
  // An answer stands below its question, which has a number.
  return isAssistant(message) ? candidates.find(({ since }) => since) : candidates.at(-1)
}

function isSameSend(own: ChatMessage, message: ChatMessage): boolean {
  if (own.Type !== message.Type) return false
  // Servers differ in whom they name as the sender of an assistant's answer.
  if (isAssistant(own)) return !!own.mayHaveArrived || isLeftOf(message.Content ?? '', own.Content ?? '')
  if (!sameId(own.FromUserId, message.FromUserId)) return false
  return saidIn(own) === saidIn(message)
}

/**
 * Whether `pieces` may be what has arrived of this answer, with some parts lost on the way. Servers trim what they store, so
 * spaces at the ends do not count.
 */
function isLeftOf(answer: string, pieces: string): boolean {
  const heard = pieces.trim()
  let found = 0
  for (const letter of answer) if (heard.startsWith(letter, found)) found += letter.length
  return found === heard.length
}

/**
 * The content by which a message is recognised. The text beside a picture or voice note is not used, since servers may write
 * their own there.
 */
function saidIn({ Type, Content, FileDescribe, Title }: ChatMessage): string {
  const said = Type === chatMessageType.text ? Content : Type === chatMessageType.voice ? FileDescribe : Title
  return String(said ?? '').trim()
}

/**
 * What changes in an item when the server's message is found. A picture or voice note that is on this phone stays in use.
 */
function numberedBy(message: ChatMessage, { FileUrl, FromUserHeadImg }: ChatMessage): Partial<ChatMessage> {
  return {
    ...message,
    MessageStatus: true,
    mayHaveArrived: false,
    IsLoading: false,
    ...(FileUrl && { FileUrl }),
    ...(FromUserHeadImg && { FromUserHeadImg }),
  }
}

/**
 * Puts messages that were not sent on an earlier visit where they were written. The phone's clock may be slow, so they never
 * stand above the message that was the latest when they were written.
 */
export function placeUnsent(list: readonly ChatMessage[]): ChatMessage[] {
  const placed = list.filter(({ Id }) => Id)
  for (const item of list.filter(({ Id }) => !Id).reverse()) {
    const writtenAt = [item.CreateTime, item.writtenAfter ?? ''].sort().at(-1) ?? ''
    const above = placed.filter(({ Id, CreateTime }) => Id && CreateTime <= writtenAt).at(-1)
    placed.splice(above ? placed.indexOf(above) + 1 : 0, 0, item)
  }
  return placed
}
