import { onScopeDispose, reactive } from 'vue'
import type { HistoryPage } from '@/api/chat'
import { joinMessages, placeUnsent } from '@/api/chatRules'
import type { ChatMessage } from '@/common/chatTypes'

/** Behind by more than this, a conversation begins anew with what the server has. */
const pagesCaughtUp = 5
const pageSize = 20

export type LoadHistory = (page: HistoryPage) => Promise<ChatMessage[]>

/** The server has it, though not under a number yet. */
const isWithServer = ({ Id, isAccepted }: ChatMessage): boolean => !!Id || !!isAccepted

/**
 * The messages of one conversation, oldest first. Older ones come page by page. `earlier` are those that an earlier visit has
 * left behind.
 */
export function useChatHistory(load: LoadHistory, earlier: readonly ChatMessage[]) {
  const history = reactive({
    messageList: [...earlier],
    /** `complete`: the first message ever stands on top. */
    status: 'idle' as 'idle' | 'loading' | 'failed' | 'complete',
    /** The latest page is there. */
    isOpened: false,
  })
  let isOver = false
  let isCatchingUp: Promise<boolean> | undefined
  let isAskedAgain = false
  /** The server may have messages that are not here, because they could not be asked for. */
  let isBehind = false
  onScopeDispose(() => (isOver = true))

  /** As the server has it; the clock of a phone, from which its own messages have their time, may be wrong. */
  const oldestTime = (messages: readonly ChatMessage[]): string => messages.find(({ Id }) => Id)?.CreateTime ?? ''
  const loadBefore = (messages: readonly ChatMessage[]) => load({ size: pageSize, time: oldestTime(messages) })

  /** Asks for the next older page. */
  async function joinData(): Promise<void> {
    if (history.status === 'loading' || history.status === 'complete') return
    history.status = 'loading'
    try {
      // What has come meanwhile may have gaps, so the first page is the latest.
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
    // A server that counts the oldest message itself among those before it would give the last page for ever.
    const isComplete = !page.length || (history.isOpened && history.messageList.length === known)
    history.status = isComplete ? 'complete' : 'idle'
    history.isOpened = true
  }

  /**
   * Takes in what was said while nobody told this phone: the connection was broken, or the user wrote on another one. Ends
   * with whether the conversation is up to date.
   */
  async function catchUp(): Promise<boolean> {
    if (!history.isOpened) {
      isBehind = history.status === 'loading' // that page may have been asked for too early
      await joinData()
      return history.isOpened
    }
    isAskedAgain = !!isCatchingUp
    return (isCatchingUp ??= fetchAll().finally(() => (isCatchingUp = undefined)))
  }

  /** An answer that was on its way when somebody asked may lack what he asks for. */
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
