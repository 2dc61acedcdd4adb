import { ref } from 'vue'
import { isAssistant } from '@/api/chatRules'
import { sendHeart } from '@/common/chatClient'
import { type ChatCard, type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { getCurrentDay } from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { hideKeyboard } from '@/platform/keyboard'
import { useScreen } from '@/platform/page'

/** What own messages carry, and the sends of `chatClient` to their receiver. */
export interface SendingOptions {
  /** Besides the content: the receiver, the own picture. */
  own(): Partial<ChatMessage>
  send: {
    text(text: string, tempId: number): Promise<void>
    image?(data: string, tempId: number): Promise<void>
    sound?(data: string, seconds: number, tempId: number): Promise<void>
    cards?(cards: ChatCard[]): Promise<void>
    /** Puts a text to the assistant. */
    question(text: string, sourceId: number | undefined, tempId: number): Promise<void>
  }
}

interface Conversation {
  history: { messageList: ChatMessage[] }
  /** Whether all that the server has is there. */
  catchUp(): Promise<boolean>
  showEnd(): void
}

type Content = Partial<ChatMessage> & Pick<ChatMessage, 'Type'>
type Send = (tempId: number) => Promise<void>

const answerFailed = '网络连接失败，请稍后再试'
/** For a user who has left, and no longer sees the mark. */
const leftBehind = '刚才的消息可能没有发送成功，请到聊天中查看'

let lastTempId = 0

/**
 * The length of the list, unless another send of this phone has that number: the hub's answer names nothing else. Never 0,
 * which some servers answer for what had no number: cards, and what went to many.
 */
const takeTempId = (length: number): number => (lastTempId = Math.max(length, lastTempId + 1))

/** What the user adds to a conversation. It stands there at once, and is marked when it has not gone out. */
export function useChatSending({ history, catchUp, showEnd, own, send: hub }: Conversation & SendingOptions) {
  const screen = useScreen()
  const ownId = getbbsUserId()
  /** The user's texts can be put to the assistant; not while it answers. */
  const isShowRobot = ref(true)
  /** How to send a message once more, until the hub accepts it. */
  const sends = new Map<number, Send>()
  /** The hub's answer to cards names none. */
  let latestCards: readonly ChatMessage[] = []

  function append(contents: readonly Content[]): ChatMessage[] {
    const start = history.messageList.length
    for (const content of contents) {
      history.messageList.push({
        FromUserId: ownId,
        CreateTime: getCurrentDay('yyyy-MM-dd hh:mm:ss'),
        ...own(),
        ...content,
        TempId: takeTempId(history.messageList.length),
        MessageStatus: true,
      })
    }
    showEnd()
    return history.messageList.slice(start)
  }

  /** Shows the message at once. Ends with whether the hub has taken it. */
  async function post(content: Content, send: Send): Promise<boolean> {
    const [item] = append([content])
    const { TempId = 0 } = item ?? {}
    sends.set(TempId, send)
    try {
      await send(TempId)
      return true
    } catch (failure) {
      if (sends.has(TempId)) fail([TempId], failure)
      return !sends.has(TempId) // the connection broke after the hub had accepted it
    }
  }

  function fail(tempIds: readonly number[], failure: unknown): void {
    console.log('chat message', failure)
    const mayHaveArrived = failure instanceof RequestFailure && failure.kind === 'unanswered'
    for (const item of history.messageList) {
      if (item.TempId !== undefined && tempIds.includes(item.TempId)) item.mayHaveArrived = mayHaveArrived
    }
    for (const tempId of tempIds) setMessageStatus(tempId, false)
    if (!screen.isOpen()) toast.show(leftBehind)
    if (!mayHaveArrived) sendHeart() // without a connection; the next try should find one
  }

  function setMessageStatus(tempId: number, isSent: boolean): void {
    for (const item of history.messageList) {
      if (item.TempId !== tempId || item.Id) continue
      item.MessageStatus = isSent
      if (isAssistant(item) && !isSent) Object.assign(item, { IsLoading: false, Content: answerFailed })
    }
  }

  function sendText(text: string): Promise<boolean> {
    hideKeyboard()
    return post({ Type: chatMessageType.text, Content: text }, (tempId) => hub.text(text, tempId))
  }

  function sendImage(path: string, data: string): Promise<boolean> {
    return post({ Type: chatMessageType.picture, FileUrl: path }, async (tempId) => hub.image?.(data, tempId))
  }

  function sendSound(path: string, data: string, seconds: number): Promise<boolean> {
    return post({ Type: chatMessageType.voice, FileUrl: path, FileDescribe: seconds }, async (tempId) =>
      hub.sound?.(data, seconds, tempId),
    )
  }

  async function sendCards(cards: readonly ChatCard[]): Promise<void> {
    const items = append(cards)
    latestCards = items
    await postCards(items)
  }

  async function postCards(items: readonly ChatMessage[]): Promise<void> {
    try {
      await hub.cards?.(items.map((item) => ({ ...item }) as ChatCard))
    } catch (failure) {
      fail(
        items.flatMap(({ TempId }) => TempId ?? []),
        failure,
      )
    }
  }

  /** Puts a text to the assistant. One sent a moment ago has no number yet. */
  async function ask(text: string, sourceId?: number): Promise<void> {
    isShowRobot.value = false
    const placeholder = { Id: 0, Type: chatMessageType.assistantAnswer, IsLoading: true, Content: '' }
    const isAsked = await post(placeholder, (tempId) => hub.question(text, sourceId, tempId))
    if (!isAsked) isShowRobot.value = true
  }

  /** Sends a failed message once more, unless the server has it after all. */
  async function resend(item: ChatMessage): Promise<void> {
    if (
      item.MessageStatus !== false
      || !(await screen.showModal({ content: '是否重新发送？', confirmText: '重新发送' }))
    )
      return
    if (item.mayHaveArrived && !(await catchUp())) return toast.show(answerFailed)
    const place = history.messageList.indexOf(item)
    if (item.Id || place < 0) return
    history.messageList.splice(place, 1)
    const { TempId = -1, ...content } = item
    const again = { ...content, CreateTime: getCurrentDay('yyyy-MM-dd hh:mm:ss'), mayHaveArrived: false }
    const send = sends.get(TempId)
    sends.delete(TempId)
    if (send) await post(again, send)
    else await sendCards([again as ChatCard])
  }

  onEvent('responseEvent', ({ code, msg, data }) => {
    const isAboutCards = !data
    const tempIds = isAboutCards ? latestCards.flatMap(({ TempId }) => TempId ?? []) : [data]
    if (isAboutCards) latestCards = []
    if (!history.messageList.some(({ TempId }) => TempId !== undefined && tempIds.includes(TempId))) return // of another screen
    for (const tempId of tempIds) {
      setMessageStatus(tempId, code === 0)
      if (code === 0) sends.delete(tempId)
    }
    if (code !== 0 && msg) toast.show(msg)
  })

  return { isShowRobot, sendText, sendImage, sendSound, sendCards, ask, resend }
}
