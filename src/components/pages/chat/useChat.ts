import { computed, onScopeDispose, reactive, ref, toRefs, watch } from 'vue'
import { type ChatSender, type ChatState, roleChatEndpoints } from '@/api/chat'
import { isAssistant, isWrittenBy } from '@/api/chatRules'
import { sendHeart } from '@/common/chatClient'
import { type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { getNew } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { hideKeyboard } from '@/platform/keyboard'
import { onHide, onShow } from '@/platform/page'
import { outboxOf } from './outbox'
import { type LoadHistory, useChatHistory } from './useChatHistory'
import { type SendingOptions, useChatSending } from './useChatSending'
import { useReadMark } from './useReadMark'

/** What makes a conversation a private one, a group's or the assistant's. */
export interface ChatOptions extends SendingOptions {
  /** Names the conversation on this phone. */
  conversation: string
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

/** What could not be asked for is tried again after this time. */
const secondLookMs = 20_000

/** One conversation, for as long as its screen stands. `ChatView` shows it. */
export function useChat({ hasState = true, ...options }: ChatOptions) {
  const ownId = getbbsUserId()
  const outbox = outboxOf(options.conversation)
  const { history, joinData, catchUp, isBehind } = useChatHistory(options.history, outbox.messages)
  const isHeard = (message: ChatMessage): boolean => !isWrittenBy(message, ownId)
  const lastHeard = (): ChatMessage | undefined => history.messageList.findLast(isHeard)
  /** What was there when the user left the end. The history may put it in another order. */
  let seen: ReadonlySet<ChatMessage> = new Set()
  /** Counts how often the end was to be shown. */
  const endShown = ref(0)
  const sending = useChatSending({ ...options, outbox, history, catchUp, showEnd })
  const chat = reactive({
    ...toRefs(history),
    ownId,
    chatStateInfo: { state: true, msg: '' } as ChatState,
    endShown,
    /** The latest message is in sight; one who reads further up is not taken away from there. */
    isAtEnd: true,
    /** How many have come meanwhile. */
    arrivals: computed((): number => {
      if (chat.isAtEnd) return 0
      const { messageList } = history
      const older = messageList.findIndex((message) => seen.has(message)) // which he has loaded since
      return messageList.slice(Math.max(0, older)).filter((message) => isHeard(message) && !seen.has(message)).length
    }),
    /** Where the user reads. */
    lookAt(isAtEnd: boolean): void {
      if (isAtEnd === chat.isAtEnd) return
      seen = new Set(history.messageList)
      chat.isAtEnd = isAtEnd
      void readMark.setReadMessage()
    },
    joinData,
    showEnd,
    ...sending,
  })
  /** The conversation is on top and the app in front. */
  let isShown = false
  const readMark = useReadMark(options.sender, () => isShown && chat.isOpened && chat.isAtEnd, hasState)

  function showEnd(): void {
    endShown.value++
  }

  async function getChatState(): Promise<void> {
    const { SenderId: senderid, SenderType: sendertype } = options.sender
    try {
      chat.chatStateInfo = await getNew(roleChatEndpoints().getChatState, { senderid, sendertype })
    } catch (error) {
      console.log('getChatState', error)
    }
  }

  /** A user who is writing keeps his keyboard, and one who reads further up his place. */
  function showArrival(): void {
    if (!chat.isAtEnd) return
    const field = document.activeElement
    if (!(field instanceof HTMLTextAreaElement && field.value.trim())) hideKeyboard()
    showEnd()
  }

  onEvent('receiveEvent', (message) => {
    if (!options.takes(message)) return
    if (!isHeard(message)) return void refresh() // the history knows whether it stands here already
    const isKnown = !!message.Id && chat.messageList.some(({ Id }) => Number(Id) === Number(message.Id))
    if (!isKnown) chat.messageList.push({ ...message, ...options.received?.(), MessageStatus: true })
    readMark.hear(message)
    if (!isKnown) showArrival()
    // It may answer what the user has written on another phone.
    if (!chat.isAnswering()) void refresh()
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
    const [wasOpened, last] = [chat.isOpened, lastHeard()]
    await catchUp()
    chat.isShowRobot ||= !chat.messageList.some((item) => isAssistant(item) && !item.Id && item.MessageStatus)
    if (wasOpened && lastHeard() !== last) readMark.catchUp()
    void readMark.setReadMessage()
  }

  /** The same conversation may have been opened over this one, and something written there. */
  function takeUnsent(): void {
    const unsent = outbox.messages.filter((item) => !item.isAccepted && !history.messageList.includes(item))
    if (unsent.length) history.messageList = [...history.messageList, ...unsent]
  }

  onShow(() => {
    isShown = true
    takeUnsent()
    sendHeart()
    void refresh()
    if (hasState) void getChatState()
  })
  onHide(() => {
    isShown = false
  })
  watch(() => chat.isOpened, readMark.setReadMessage)
  const secondLook = setInterval(() => {
    if (isShown && isBehind()) void refresh()
    else void readMark.setReadMessage()
  }, secondLookMs)
  onScopeDispose(() => clearInterval(secondLook))
  return chat
}
