import { reactive, ref, watch } from 'vue'
import { isAssistant, isCard } from '@/api/chatRules'
import { untilAccepted } from '@/common/chatAnswers'
import { type ChatCard, type ChatMessage, chatMessageType } from '@/common/chatTypes'
import { formatTimeStamp, getCurrentServerDay, getTimeStamp } from '@/common/dateFormat'
import { mayBeDone, tellFailure } from '@/common/failure'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { readDataUrl } from '@/platform/files'
import { hideKeyboard } from '@/platform/keyboard'
import { useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'
import { answerFailed, markFailed, type Outbox, takeTempId } from './outbox'

/** What the user's messages contain, and how they are sent. */
export interface SendingOptions {
  /** The fields besides the content: the receiver, and the user's picture. */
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
  outbox: Outbox
  history: { messageList: ChatMessage[] }
  /** Loads what is missing. Ends with whether the conversation is up to date. */
  catchUp(): Promise<boolean>
  showEnd(): void
}

type Content = Partial<ChatMessage> & Pick<ChatMessage, 'Type'>

/** For a user who has left the conversation, and does not see the mark of the failed message. */
const leftBehind = '刚才的消息可能没有发送成功，请到聊天中查看'

/** The longest wait for the assistant's first words. The history has a whole answer by then, too. */
const answerPatienceMs = 45_000
/** Pauses between two pieces of an answer are hardly ever so long. */
const pieceGapMs = 8_000
const lookStepMs = 1_000
const timePattern = 'yyyy-MM-dd hh:mm:ss'
const clocksDifferMs = 300_000

/**
 * Five minutes ago by the server's clock. Until the history is loaded, this time tells a new text from an older one
 * with the same words.
 */
const aMomentAgo = (): string =>
  formatTimeStamp(getTimeStamp(getCurrentServerDay(timePattern)) - clocksDifferMs, timePattern)

/** Sends what the user writes. A message is shown at once, and marked if it could not be sent. */
export function useChatSending({ outbox, history, catchUp, showEnd, own, send: hub }: Conversation & SendingOptions) {
  const screen = useScreen()
  const ownId = getbbsUserId()
  /** The user can put texts to the assistant. Not while it answers. */
  const isShowRobot = ref(true)
  /** The part of each answer that has been typed out. */
  const typed = new WeakMap<ChatMessage, string | undefined>()

  /** Whether an answer is still written or typed out. Loading the history would show the whole of it at once. */
  const isAnswering = (): boolean =>
    history.messageList.some(
      (item) =>
        isAssistant(item)
        && !item.Id
        && item.MessageStatus
        && (item.IsLoading || (typed.get(item) ?? '') !== item.Content),
    )

  /** The answer has been typed out as far as it has come. */
  function finishTyping(answer: ChatMessage): void {
    typed.set(answer, answer.Content)
    isShowRobot.value = true
  }

  function append(contents: readonly Content[]): ChatMessage[] {
    const writtenAfter = history.messageList.findLast(({ Id }) => Id)?.CreateTime ?? aMomentAgo()
    const items = contents.map((content) => {
      const item = reactive<ChatMessage>({
        FromUserId: ownId,
        CreateTime: getCurrentServerDay(timePattern), // like the hub's copy, which replaces this message
        writtenAfter,
        ...own(),
        ...content,
        TempId: takeTempId(history.messageList.length),
        MessageStatus: true,
      })
      history.messageList.push(item)
      outbox.add(item)
      return item
    })
    showEnd()
    return items
  }

  /** Sends messages that are in the list already. Ends with whether the hub has taken them. */
  async function deliver(items: readonly ChatMessage[], send: () => Promise<void>): Promise<boolean> {
    for (const item of items) item.isUnderWay = true
    try {
      await send()
      return true
    } catch (failure) {
      const unsent = items.filter(({ isAccepted }) => !isAccepted) // accepted before the connection broke
      if (!unsent.length) return true
      console.log('chat message', failure)
      for (const item of unsent) {
        markFailed(item)
        item.mayHaveArrived = mayBeDone(failure)
      }
      outbox.keep()
      if (!screen.isOnTop()) toast.show(leftBehind)
      return false
    } finally {
      for (const item of items) item.isUnderWay = false
    }
  }

  /** The way to send a message, by its kind. */
  function hand({ Type, TempId = 0, Content = '', FileUrl = '', FileDescribe = 0 }: ChatMessage) {
    return async (): Promise<void> => {
      if (Type === chatMessageType.picture) await hub.image?.(await readDataUrl(FileUrl), TempId)
      else if (Type === chatMessageType.voice) await hub.sound?.(await readDataUrl(FileUrl), FileDescribe, TempId)
      else await hub.text(Content, TempId)
    }
  }

  async function post(content: Content): Promise<boolean> {
    const [item] = append([content])
    return !!item && deliver([item], hand(item))
  }

  function sendText(text: string): Promise<boolean> {
    hideKeyboard()
    return post({ Type: chatMessageType.text, Content: text })
  }

  const sendImage = (path: string) => post({ Type: chatMessageType.picture, FileUrl: path })

  const sendSound = (path: string, seconds: number) =>
    post({ Type: chatMessageType.voice, FileUrl: path, FileDescribe: seconds })

  async function sendCards(cards: readonly ChatCard[]): Promise<void> {
    const items = append(cards)
    const call = () => hub.cards?.(items.map(({ isUnderWay: _, ...item }) => item as ChatCard)) ?? Promise.resolve()
    await deliver(items, async () => {
      await untilAccepted(call).catch((failure: unknown) => {
        if (!mayBeDone(failure)) tellFailure(failure)
        throw failure
      })
      for (const item of items) item.isAccepted = true
      outbox.keep()
    })
  }

  /**
   * Puts a text to the assistant. `sourceId` is the message's number, which a text sent a moment ago does not have yet.
   */
  async function ask(text: string, sourceId?: number): Promise<void> {
    isShowRobot.value = false
    const [placeholder] = append([
      { Id: 0, Type: chatMessageType.assistantAnswer, IsLoading: true, Content: '', writtenAfter: undefined },
    ])
    if (!placeholder) return
    const { TempId = 0 } = placeholder
    if (await deliver([placeholder], () => hub.question(text, sourceId, TempId))) await complete(placeholder)
    isShowRobot.value ||= !isAnswering()
  }

  /** Whether more may come of an answer. */
  const isOpen = (answer: ChatMessage): boolean => !answer.Id && !!answer.MessageStatus && screen.isOpen()

  /**
   * Waits for the end of an answer. Pieces may be lost, and none is marked as the last. So after a pause the history is
   * asked for the whole answer. If it has no more, the text stays as it is.
   */
  async function complete(answer: ChatMessage): Promise<void> {
    for (const gapMs of [pieceGapMs, answerPatienceMs]) {
      await untilQuiet(answer, gapMs)
      if (isOpen(answer)) await catchUp()
      if (!isOpen(answer)) return
      if (!answer.IsLoading) continue // the assistant may still be writing
      markFailed(answer)
      answer.mayHaveArrived = true
      return
    }
  }

  /** Ends when nothing has come or been typed out for `gapMs`. An answer that has not begun has more time. */
  async function untilQuiet(answer: ChatMessage, gapMs: number): Promise<void> {
    let said = answer.Content
    for (let quietMs = 0; quietMs < (answer.IsLoading ? answerPatienceMs : gapMs); quietMs += lookStepMs) {
      await pause(lookStepMs)
      if (!isOpen(answer)) return
      if (answer.Content !== said || (!answer.IsLoading && isAnswering())) quietMs = 0
      said = answer.Content
    }
  }

  function remove(item: ChatMessage): void {
    history.messageList = history.messageList.filter((other) => other !== item)
    outbox.remove(item)
  }

  /** After a tap on a failed message: sends it again if the server does not have it, or deletes it. */
  const [resend] = useAction(async (item: ChatMessage) => {
    if (item.MessageStatus !== false) return
    const choice = await screen.showActionSheet({ items: ['重新发送', { text: '删除', look: 'danger' }] })
    if (choice === 1) return remove(item)
    if (item.mayHaveArrived && !(await catchUp())) return toast.show(answerFailed)
    if (item.Id || !history.messageList.includes(item)) return
    remove(item)
    const { CreateTime: _, writtenAfter: __, ...content } = item
    if (isCard(item)) await sendCards([{ ...content, mayHaveArrived: false } as ChatCard])
    else await post({ ...content, mayHaveArrived: false })
  })

  watch(() => history.messageList, outbox.keep) // the history may have brought some of the messages
  for (const item of outbox.messages) if (isAssistant(item) && isOpen(item)) void complete(item) // left before its end
  return { isShowRobot, isAnswering, finishTyping, sendText, sendImage, sendSound, sendCards, ask, resend }
}
