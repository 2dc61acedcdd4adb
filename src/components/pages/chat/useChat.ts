import { onScopeDispose, reactive, ref, toRefs } from 'vue'
import { type ChatSender, type ChatState, roleChatEndpoints } from '@/api/chat'
import { isAssistant } from '@/api/chatRules'
import { sendHeart } from '@/common/chatClient'
import { type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { events, onEvent } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { getNew, postNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { updateChatBadge } from '@/mixin/chatBadge'
import { hideKeyboard } from '@/platform/keyboard'
import { onShow, useScreen } from '@/platform/page'
import { type LoadHistory, useChatHistory } from './useChatHistory'
import { type SendingOptions, useChatSending } from './useChatSending'

/** What makes a conversation a private one, a group's or the assistant's. */
export interface ChatOptions extends SendingOptions {
  /** By which the server knows the conversation: what the screen was opened with. */
  sender: ChatSender
  /** false: there is nobody on the other side who could close the conversation. */
  hasState?: boolean
  history: LoadHistory
  /** Whether a message that the hub delivers belongs here. */
  takes(message: ChatMessage): boolean
  /** Whether a piece of an assistant's answer may belong here; the placeholder's `TempId` decides. */
  takesPiece(piece: ChatMessage): boolean
  /** What is added to messages that come in: the sender's picture. */
  received?(): Partial<ChatMessage>
}

export type Chat = ReturnType<typeof useChat>

const heartbeatMs = 20_000

/** One conversation, for as long as its screen stands. `ChatView` shows it. */
export function useChat(options: ChatOptions) {
  const screen = useScreen()
  const ownId = getbbsUserId()
  const { history, joinData, catchUp, isBehind } = useChatHistory(options.history)
  /** Counts how often the end was to be shown. */
  const endShown = ref(0)
  const sending = useChatSending({ ...options, history, catchUp, showEnd })
  const chat = reactive({
    ...toRefs(history),
    ownId,
    chatStateInfo: { state: true, msg: '' } as ChatState,
    endShown,
    joinData,
    showEnd,
    ...sending,
    /** The assistant's answer stands there whole. */
    offerQuestions: () => (chat.isShowRobot = true),
  })

  function showEnd(): void {
    endShown.value++
  }

  function setReadMessage(): void {
    const { SenderId: senderId, SenderType: chatType } = options.sender
    postNew(roleChatEndpoints().readMessage, { chatType, senderId }).then(
      () => {
        events.emit('refreshMyPage', {})
        if (chatType === 1) events.emit('patientRead', { BbsuserId: senderId as BbsuserId, NotReadMessage: 0 })
        void updateChatBadge()
      },
      (error: unknown) => console.log('readMessage', error),
    )
  }

  async function getChatState(): Promise<void> {
    const { SenderId: senderid, SenderType: sendertype } = options.sender
    try {
      chat.chatStateInfo = await getNew(roleChatEndpoints().getChatState, { senderid, sendertype })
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
    // It may answer what the user has written on another phone. While the assistant writes, its answer would come whole.
    if (chat.isShowRobot) void refresh()
  })

  onEvent('receiveRobotEvent', (piece) => {
    if (piece.Type !== chatMessageType.assistantAnswer || !options.takesPiece(piece)) return
    const item = chat.messageList.find(({ TempId }) => TempId !== undefined && TempId === piece.TempId)
    if (!item || item.Id || !isAssistant(item) || item.MessageStatus === false) return // the whole answer may be there
    item.IsLoading = false
    item.Content = (item.Content ?? '') + (piece.Content ?? '')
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

  if (options.hasState !== false) {
    setReadMessage()
    void getChatState()
  }
  return chat
}
