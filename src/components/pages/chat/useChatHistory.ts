import { onScopeDispose, reactive } from 'vue'
import type { HistoryPage } from '@/api/chat'
import { joinMessages, placeUnsent } from '@/api/chatRules'
import type { ChatMessage } from '@/common/chatTypes'

/** If more pages than this are missing, the conversation begins anew with the latest ones. */
const pagesCaughtUp = 5
const pageSize = 20

export type LoadHistory = (page: HistoryPage) => Promise<ChatMessage[]>

/** Whether the server has the message. It may have accepted it without telling its number yet. */
const isWithServer = ({ Id, isAccepted }: ChatMessage): boolean => !!Id || !!isAccepted

/**
 * The messages of one conversation, the oldest first. Older ones are loaded page by page. `earlier` are unsent messages
 * of an earlier visit.
 */
export function useChatHistory(load: LoadHistory, earlier: readonly ChatMessage[]) {
  const history = reactive({
    messageList: [...earlier],
    /** `complete`: the first message of the conversation is loaded. */
    status: 'idle' as 'idle' | 'loading' | 'failed' | 'complete',
    /** The latest page is loaded. */
    isOpened: false,
  })
  let isOver = false
  let isCatchingUp: Promise<boolean> | undefined
  let isAskedAgain = false
  /** Whether the server may have new messages that could not be loaded. */
  let isBehind = false
  onScopeDispose(() => (isOver = true))

  /**
   * The time of the oldest message that the server has. Messages that only this phone has are left out: their time
   * comes from the phone's clock, which may be wrong.
   */
  const oldestTime = (messages: readonly ChatMessage[]): string => messages.find(({ Id }) => Id)?.CreateTime ?? ''
  const loadBefore = (messages: readonly ChatMessage[]) => load({ size: pageSize, time: oldestTime(messages) })

  /** Asks for the next older page. */
  async function joinData(): Promise<void> {
    if (history.status === 'loading' || history.status === 'complete') return
    history.status = 'loading'
    try {
      // New messages may have come with gaps between them, so the first page to load is the latest.
      const page = await loadBefore(history.isOpened ? history.messageList : [])
      if (!isOver) processMessageData(page)
    } catch (error) {
      if (isOver) return
      console.log('chat history', error)
      history.status = 'failed'
    }
  }

  function processMessageData(page: readonly ChatMessage[]): void {
    const known = history.messageList.length
    const joined = joinMessages(history.messageList, page)
    const isInHistory = (message: ChatMessage) => !message.Id && isWithServer(message) && earlier.includes(message)
    history.messageList = history.isOpened ? joined : placeUnsent(joined.filter((message) => !isInHistory(message)))
    // Some servers send the oldest known message again and again. So a page without anything new is the end.
    const isComplete = !page.length || (history.isOpened && history.messageList.length === known)
    history.status = isComplete ? 'complete' : 'idle'
    history.isOpened = true
  }

  /**
   * Loads the messages that this phone was not told of, since the connection was broken or the user wrote on another
   * phone. Ends with whether the conversation is up to date.
   */
  async function catchUp(): Promise<boolean> {
    if (!history.isOpened) {
      isBehind = history.status === 'loading' // the page under way may have been asked for too early
      await joinData()
      return history.isOpened
    }
    isAskedAgain = !!isCatchingUp
    return (isCatchingUp ??= fetchAll().finally(() => (isCatchingUp = undefined)))
  }

  /** Loads once more if somebody has asked meanwhile: the answer under way may lack what they ask for. */
  async function fetchAll(): Promise<boolean> {
    let isUpToDate: boolean
    do {
      isAskedAgain = false
      isUpToDate = await fetchLatest()
    } while (isAskedAgain && isUpToDate)
    return isUpToDate
  }

  async function fetchLatest(): Promise<boolean> {
    isBehind = true
    try {
      const known = new Set(history.messageList.flatMap(({ Id }) => (Id ? [Number(Id)] : [])))
      const isKnown = ({ Id }: ChatMessage): boolean => known.has(Number(Id))
      let latest: ChatMessage[] = []
      let pages = 0
      for (; pages < pagesCaughtUp; pages++) {
        const page = await loadBefore(latest)
        if (isOver) return false
        latest = joinMessages(latest, page)
        if (!page.length || !known.size || page.some(isKnown)) break
      }
      if (pages === pagesCaughtUp) {
        history.messageList = history.messageList.filter((message) => !isWithServer(message))
        history.status = 'idle'
      }
      history.messageList = joinMessages(history.messageList, latest)
      isBehind = false
    } catch (error) {
      console.log('chat history', error)
    }
    return !isBehind
  }

  return { history, joinData, catchUp, isBehind: () => isBehind }
}
