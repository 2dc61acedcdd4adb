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

/** What differs between private conversations, groups and the assistant. */
export interface ChatOptions extends SendingOptions {
  /** Names the conversation on this phone. */
  conversation: string
  /** The other side, by which the server knows the conversation. */
  sender: ChatSender
  /** false: nobody on the other side can close the conversation. */
  hasState?: boolean
  history: LoadHistory
  /** Whether a message that the hub delivers belongs here. */
  takes(message: ChatMessage): boolean
  /** Whether a piece of an assistant's answer may belong here. The `TempId` then tells to which answer it belongs. */
  takesPiece(piece: ChatMessage): boolean
  /** Adds something to messages that come in, such as the sender's picture. */
  received?(): Partial<ChatMessage>
}

export type Chat = ReturnType<typeof useChat>

/** The time until a failed request for messages or for the read mark is repeated. */
const secondLookMs = 20_000

/** One conversation, as long as its screen is there. `ChatView` shows it. */
export function useChat({ hasState = true, ...options }: ChatOptions) {
  const ownId = getbbsUserId()
  const outbox = outboxOf(options.conversation)
  const { history, joinData, catchUp, isBehind } = useChatHistory(options.history, outbox.messages)
  const isHeard = (message: ChatMessage): boolean => !isWrittenBy(message, ownId)
  const lastHeard = (): ChatMessage | undefined => history.messageList.findLast(isHeard)
  /** The messages that were there when the user scrolled up. A set, since the history may change their order. */
  let seen: ReadonlySet<ChatMessage> = new Set()
  /** Grows each time the list is to scroll to its end. */
  const endShown = ref(0)
  const sending = useChatSending({ ...options, outbox, history, catchUp, showEnd })
  const chat = reactive({
    ...toRefs(history),
    conversation: options.conversation,
    ownId,
    chatStateInfo: { state: true, msg: '' } as ChatState,
    endShown,
    /** The user sees the latest message. If not, new messages do not scroll the list. */
    isAtEnd: true,
    /** The number of messages that have come since the user scrolled up. */
    arrivals: computed((): number => {
      if (chat.isAtEnd) return 0
      const { messageList } = history
      const older = messageList.findIndex((message) => seen.has(message)) // those above were loaded later
      return messageList.slice(Math.max(0, older)).filter((message) => isHeard(message) && !seen.has(message)).length
    }),
    /** Call it when the user scrolls to the end or leaves it. */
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

  /** Scrolls to a new message, unless the user reads further up. The keyboard stays if the user is writing. */
  function showArrival(): void {
    if (!chat.isAtEnd) return
    const field = document.activeElement
    if (!(field instanceof HTMLTextAreaElement && field.value.trim())) hideKeyboard()
    showEnd()
  }

  onEvent('receiveEvent', (message) => {
    if (!options.takes(message)) return
    if (!isHeard(message)) return void refresh() // only the history tells whether it is in the list already
    const isKnown = !!message.Id && chat.messageList.some(({ Id }) => Number(Id) === Number(message.Id))
    if (!isKnown) chat.messageList.push({ ...message, ...options.received?.(), MessageStatus: true })
    readMark.hear(message)
    if (!isKnown) showArrival()
    // The message may answer one that the user has written on another phone.
    if (!chat.isAnswering()) void refresh()
  })

  onEvent('receiveRobotEvent', (piece) => {
    if (piece.Type !== chatMessageType.assistantAnswer || !options.takesPiece(piece)) return
    const item = chat.messageList.find(({ TempId }) => TempId !== undefined && TempId === piece.TempId)
    if (!item || item.Id || !isAssistant(item) || item.MessageStatus === false) return // the answer may be complete
    item.IsLoading = false
    item.Content = (item.Content ?? '') + (piece.Content ?? '')
  })

  onEvent('hubConnected', () => void refresh())

  /** Loads the messages that this phone was not told of. */
  async function refresh(): Promise<void> {
    const [wasOpened, last] = [chat.isOpened, lastHeard()]
    await catchUp()
    chat.isShowRobot ||= !chat.messageList.some((item) => isAssistant(item) && !item.Id && item.MessageStatus)
    if (wasOpened && lastHeard() !== last) readMark.catchUp()
    void readMark.setReadMessage()
  }

  /** Adds unsent messages that were written while the same conversation was open on another screen above. */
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
