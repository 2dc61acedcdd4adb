import { type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { formatDate, getCurrentDay, getTimeStamp } from '@/common/dateFormat'
import { type BbsuserId, sameId } from '@/common/ids'

const pauseMs = 300_000

/** Whether the time stands above a message: when it is the first one, or comes at least five minutes after the one before. */
export function getMessageTime(message: ChatMessage, before: ChatMessage | undefined): boolean {
  return !before || !(minuteOf(message) - minuteOf(before) < pauseMs)
}

const minuteOf = ({ CreateTime }: ChatMessage): number => getTimeStamp(formatDate(CreateTime, 'yyyy-MM-dd hh:mm'))

export function formatMessageTime(time: string, today = getCurrentDay('yyyy-MM-dd')): string {
  return formatDate(time, formatDate(time, 'yyyy-MM-dd') === today ? 'hh:mm' : 'yyyy年MM月dd日 hh:mm')
}

/** The server's mark of an automatic reply, of which only counselors are told. */
const automatic = '[#ar]'

export function getFormatText(text: string, isForCounselor: boolean): string {
  return text.replace(automatic, isForCounselor ? '\n(此消息为系统自动发送)' : '')
}

/** Stands in a list for what has no text: a picture, a voice note. */
export const noText = '[查看消息]'

/** What a list shows of the latest message. */
export const previewOf = (text?: string | null): string => getFormatText(text ?? '', false) || noText

export const isPrivate = ({ ChatType }: ChatMessage): boolean => Number(ChatType) !== 2

/** Some servers name the group of a message in a list. */
export const isOfGroup = ({ GroupId }: ChatMessage, group: number | string): boolean =>
  String([GroupId].flat()[0]) === String(group)

export const isAssistant = ({ Type }: ChatMessage): boolean => Type >= chatMessageType.assistantAnswer
/** An answer of the assistant that has only begun bears the number of who asked. */
export const isWrittenBy = (message: ChatMessage, user: BbsuserId): boolean =>
  !isAssistant(message) && sameId(message.FromUserId, user)
export const isCard = ({ Type }: ChatMessage): boolean => Type >= chatMessageType.article && Type < 1000

/**
 * Puts messages of the server, oldest first, into a conversation. Those that stand there already stay the same items. What
 * this phone has sent since it was opened has no number yet: it becomes the message that the server has of it.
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
  // The latest first: an older message may read the same. Then the answers, in the order of their questions.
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
  // What was on its way longer than another one stands below it, as everybody else sees them.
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
 * Whether the server may have taken a send as this message, by its own clock, which counts seconds. Where the sending has failed,
 * one of the same second as the message above may be older.
 */
function isInTime({ item, since }: Send, { CreateTime }: ChatMessage): boolean {
  const { writtenAfter = since, mayHaveArrived } = item
  return CreateTime > writtenAfter || (CreateTime === writtenAfter && !(item.writtenAfter && mayHaveArrived))
}

/** What the server may have under a number. */
function unnumbered(list: readonly ChatMessage[]): Send[] {
  let since = ''
  return list.flatMap((item) => {
    if (item.Id) since = item.CreateTime
    return item.Id || (item.MessageStatus === false && !item.mayHaveArrived) ? [] : { item, since }
  })
}

/**
 * Which of the sends has become this message. Of equal ones it is the last, as long as each that the hub has accepted finds
 * its own among the messages that are `left`.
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
  // Servers differ in whom they name as the sender of an answer.
  if (isAssistant(own)) return !!own.mayHaveArrived || isLeftOf(message.Content ?? '', own.Content ?? '')
  if (!sameId(own.FromUserId, message.FromUserId)) return false
  return saidIn(own) === saidIn(message)
}

/** Whether an answer reads like this when some of its pieces were lost on the way. Servers trim what they keep. */
function isLeftOf(answer: string, pieces: string): boolean {
  const heard = pieces.trim()
  let found = 0
  for (const letter of answer) if (heard.startsWith(letter, found)) found += letter.length
  return found === heard.length
}

/** What tells a message from others of its kind. Servers may put a text of their own beside a picture or voice note. */
function saidIn({ Type, Content, FileDescribe, Title }: ChatMessage): string {
  const said = Type === chatMessageType.text ? Content : Type === chatMessageType.voice ? FileDescribe : Title
  return String(said ?? '').trim()
}

/** The picture or voice note on this phone stays: it is there already. */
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

/** Puts what was not sent on an earlier visit where it was written. The phone's clock may be slow. */
export function placeUnsent(list: readonly ChatMessage[]): ChatMessage[] {
  const placed = list.filter(({ Id }) => Id)
  for (const item of list.filter(({ Id }) => !Id).reverse()) {
    const writtenAt = [item.CreateTime, item.writtenAfter ?? ''].sort().at(-1) ?? ''
    const above = placed.filter(({ Id, CreateTime }) => Id && CreateTime <= writtenAt).at(-1)
    placed.splice(above ? placed.indexOf(above) + 1 : 0, 0, item)
  }
  return placed
}
