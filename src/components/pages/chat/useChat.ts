import { onScopeDispose, reactive, toRefs } from 'vue'
import { type ChatSender, type ChatState, roleChatEndpoints } from '@/api/chat'
import { isAssistant } from '@/api/chatRules'
import { sendHeart } from '@/common/chatClient'
import { type ChatCard, type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { getCurrentDay } from '@/common/dateFormat'
import { events, onEvent } from '@/common/events'
import { RequestFailure } from '@/common/failure'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { hideKeyboard } from '@/platform/keyboard'
import { onShow, useScreen } from '@/platform/page'
import { onNetworkChange } from '@/platform/system'
import { type LoadHistory, useChatHistory } from './useChatHistory'

/** What makes a conversation a private one, a group's or the assistant's. */
export interface ChatOptions {
  /** By which the server knows the conversation: what the screen was opened with. */
  sender: ChatSender
  /** false: there is nobody on the other side who could close the conversation. */
  hasState?: boolean
  history: LoadHistory
  /** Whether a message that the hub delivers belongs here. */
  takes(message: ChatMessage): boolean
  /** Whether a piece of an assistant's answer may belong here; the placeholder's `TempId` decides. */
  takesPiece(piece: ChatMessage): boolean
  /** What own messages carry besides their content: the receiver, the own picture. */
  own?(): Partial<ChatMessage>
  /** What is added to messages that come in: the sender's picture. */
  received?(): Partial<ChatMessage>
  /** The sends of `chatClient`, to this receiver. */
  send: {
    text(text: string, tempId: number): Promise<void>
    image?(data: string, tempId: number): Promise<void>
    sound?(data: string, seconds: number, tempId: number): Promise<void>
    cards?(cards: ChatCard[]): Promise<void>
    /** Puts a text to the assistant. */
    question?(text: string, sourceId: number | undefined, tempId: number): Promise<void>
  }
}

type Content = Partial<ChatMessage> & Pick<ChatMessage, 'Type'>
type Send = (tempId: number) => Promise<void>
export type Chat = ReturnType<typeof useChat>

const heartbeatMs = 20_000
const answerFailed = '网络连接失败，请稍后再试'

let lastTempId = -1

/** The length of the list, unless another send of this phone has that number: the hub's answer names nothing else. */
const takeTempId = (length: number): number => (lastTempId = Math.max(length, lastTempId + 1))

/** One conversation, for as long as its screen stands. `ChatView` shows it. */
export function useChat(options: ChatOptions) {
  const screen = useScreen()
  const ownId = getbbsUserId()
  const { history, joinData, catchUp, restart, isBehind } = useChatHistory(options.history)
  const chat = reactive({
    ...toRefs(history),
    ownId,
    chatStateInfo: { state: true, msg: '' } as ChatState,
    /** The user's texts can be put to the assistant; not while it answers. */
    isShowRobot: true,
    /** Counts how often the end was to be shown. */
    endShown: 0,
    joinData,
    restart,
    showEnd,
    sendText,
    sendImage,
    sendSound,
    sendCards,
    ask,
    /** The assistant's answer stands there whole. */
    offerQuestions: () => (chat.isShowRobot = true),
    resend,
  })
  /** How to send a message once more, until the hub accepts it. */
  const sends = new Map<number, Send>()
  /** The hub's answer to cards names none. */
  let latestCards: readonly ChatMessage[] = []

  function showEnd(): void {
    chat.endShown++
  }

  /* Sending */

  function append(contents: readonly Content[]): ChatMessage[] {
    const start = chat.messageList.length
    for (const content of contents) {
      chat.messageList.push({
        FromUserId: ownId,
        CreateTime: getCurrentDay('yyyy-MM-dd hh:mm:ss'),
        ...options.own?.(),
        ...content,
        TempId: takeTempId(chat.messageList.length),
        MessageStatus: true,
      })
    }
    showEnd()
    return chat.messageList.slice(start)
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
    for (const item of chat.messageList) {
      if (item.TempId !== undefined && tempIds.includes(item.TempId)) item.mayHaveArrived = mayHaveArrived
    }
    for (const tempId of tempIds) setMessageStatus(tempId, false)
    if (!mayHaveArrived) sendHeart() // without a connection; the next try should find one
  }

  function setMessageStatus(tempId: number, isSent: boolean): void {
    for (const item of chat.messageList) {
      if (item.TempId !== tempId || item.Id) continue
      item.MessageStatus = isSent
      if (isAssistant(item) && !isSent) Object.assign(item, { IsLoading: false, Content: answerFailed })
    }
  }

  function sendText(text: string): Promise<boolean> {
    hideKeyboard()
    return post({ Type: chatMessageType.text, Content: text }, (tempId) => options.send.text(text, tempId))
  }

  function sendImage(path: string, data: string): Promise<boolean> {
    return post({ Type: chatMessageType.picture, FileUrl: path }, async (tempId) => options.send.image?.(data, tempId))
  }

  function sendSound(path: string, data: string, seconds: number): Promise<boolean> {
    return post({ Type: chatMessageType.voice, FileUrl: path, FileDescribe: seconds }, async (tempId) =>
      options.send.sound?.(data, seconds, tempId),
    )
  }

  async function sendCards(cards: readonly ChatCard[]): Promise<void> {
    const items = append(cards)
    latestCards = items
    await postCards(items)
  }

  async function postCards(items: readonly ChatMessage[]): Promise<void> {
    try {
      await options.send.cards?.(items.map((item) => ({ ...item }) as ChatCard))
    } catch (failure) {
      fail(
        items.flatMap(({ TempId }) => TempId ?? []),
        failure,
      )
    }
  }

  /** Puts a text to the assistant. One sent a moment ago has no number yet. */
  async function ask(text: string, sourceId?: number, look: Partial<ChatMessage> = {}): Promise<void> {
    chat.isShowRobot = false
    const placeholder = { Id: 0, Type: chatMessageType.assistantAnswer, IsLoading: true, Content: '', ...look }
    const isAsked = await post(placeholder, async (tempId) => options.send.question?.(text, sourceId, tempId))
    if (!isAsked) chat.isShowRobot = true
  }

  /** Sends a failed message once more, unless the server has it after all. */
  async function resend(item: ChatMessage): Promise<void> {
    if (
      item.MessageStatus !== false
      || !(await screen.showModal({ content: '是否重新发送？', confirmText: '重新发送' }))
    )
      return
    if (item.mayHaveArrived && !(await catchUp())) return toast.show(answerFailed)
    const place = chat.messageList.indexOf(item)
    if (item.Id || place < 0) return
    chat.messageList.splice(place, 1)
    const { TempId = -1, ...content } = item
    const again = { ...content, CreateTime: getCurrentDay('yyyy-MM-dd hh:mm:ss'), mayHaveArrived: false }
    const send = sends.get(TempId)
    sends.delete(TempId)
    if (send) await post(again, send)
    else await sendCards([again as ChatCard])
  }

  /* Reading */

  function setReadMessage(): void {
    const { SenderId: senderId, SenderType: chatType } = options.sender
    postNew(roleChatEndpoints().readMessage, { chatType, senderId }).then(
      () => events.emit('refreshMyPage', {}),
      (error: unknown) => console.log('readMessage', error),
    )
  }

  async function getChatState(): Promise<void> {
    const { SenderId: senderid, SenderType: sendertype } = options.sender
    try {
      chat.chatStateInfo = (await getNew(roleChatEndpoints().getChatState, { senderid, sendertype })) ?? {
        state: true,
        msg: '',
      }
    } catch (error) {
      console.log('getChatState', error)
    }
  }

  /** A user who is writing keeps his keyboard. */
  function showArrival(): void {
    const field = document.activeElement
    if (!(field instanceof HTMLInputElement && field.value.trim())) hideKeyboard()
    showEnd()
  }

  onEvent('receiveEvent', (message) => {
    if (!options.takes(message)) return
    const isKnown = !!message.Id && chat.messageList.some(({ Id }) => Number(Id) === Number(message.Id))
    if (!isKnown) chat.messageList.push({ ...message, ...options.received?.(), MessageStatus: true })
    setReadMessage()
    showArrival()
  })

  onEvent('receiveRobotEvent', (piece) => {
    if (piece.Type !== chatMessageType.assistantAnswer || !options.takesPiece(piece)) return
    const item = chat.messageList.find(({ TempId }) => TempId !== undefined && TempId === piece.TempId)
    if (!item || item.Id || !isAssistant(item) || item.MessageStatus === false) return // the whole answer may be there
    item.IsLoading = false
    item.Content = (item.Content ?? '') + (piece.Content ?? '')
  })

  onEvent('responseEvent', ({ code, msg, data }) => {
    const isAboutCards = data === undefined || data === null
    const tempIds = isAboutCards ? latestCards.flatMap(({ TempId }) => TempId ?? []) : [data]
    if (isAboutCards) latestCards = []
    if (!chat.messageList.some(({ TempId }) => TempId !== undefined && tempIds.includes(TempId))) return // of another screen
    for (const tempId of tempIds) {
      setMessageStatus(tempId, code === 0)
      if (code === 0) sends.delete(tempId)
    }
    if (code !== 0 && msg) toast.show(msg)
  })

  onEvent('hubConnected', () => void refresh())

  /** What was said while this phone heard nothing. */
  async function refresh(): Promise<void> {
    const known = chat.messageList.length
    await catchUp()
    chat.isShowRobot ||= !chat.messageList.some((item) => isAssistant(item) && !item.Id && item.MessageStatus)
    if (known && chat.messageList.length > known) setReadMessage()
  }

  onShow(() => {
    sendHeart()
    void refresh()
  })
  const heartbeat = setInterval(() => {
    if (!screen.isOnTop()) return
    sendHeart()
    if (isBehind()) void refresh()
  }, heartbeatMs)
  onScopeDispose(() => clearInterval(heartbeat))
  onScopeDispose(onNetworkChange(sendHeart))

  if (options.hasState !== false) {
    setReadMessage()
    void getChatState()
  }
  return chat
}
