import { chatEndpoints } from '@/api/chat'
import { connectsWithin } from '@/common/chatClient'
import type { ChatMessage } from '@/common/chatTypes'
import { events } from '@/common/events'
import { get } from '@/common/request'
import { getAccount, isDoctor } from '@/common/storage'
import { tabs } from '@/common/tabs'
import { removeTabBadge, setTabBadge } from '@/platform/navigation'

/** How long a new message waits before it is counted, so that an open conversation can say that the user sees it. */
const settlingMs = 300
const patienceMs = 3_000
/** A count that is younger than this is still right, since the hub has reported everything new since then. */
const freshMs = 5_000

let lastAsked = 0
/** By `performance.now()`. */
let askedAt = -Infinity
let arrivals: readonly ChatMessage[] = []

/** Counts a new message, unless an open conversation shows it to the user. */
function countArrival(message: ChatMessage): void {
  if (!arrivals.length) {
    setTimeout(() => {
      if (arrivals.length) void updateChatBadge()
      arrivals = []
    }, settlingMs)
  }
  arrivals = [...arrivals, message]
}

export function leaveUncounted(message: ChatMessage): void {
  arrivals = arrivals.filter((arrival) => arrival !== message)
}

/** Loads the number of unread messages and shows it on the message tab. If that fails, the old number stays. */
export async function updateChatBadge(): Promise<void> {
  const account = getAccount()
  if (!account) return
  const asked = ++lastAsked
  askedAt = performance.now()
  try {
    const count = await askUnread()
    if (asked !== lastAsked || account !== getAccount()) return
    if (count > 0) setTabBadge(tabs.message, String(count))
    else removeTabBadge(tabs.message)
  } catch (error) {
    console.log('unread chats', error)
  }
}

/**
 * For tabs that are shown or load again. After a login several of them do so while the hub connects, and one count is enough
 * for all.
 */
export async function renewChatBadge(): Promise<void> {
  if (!(await connectsWithin(patienceMs)) || performance.now() - askedAt > freshMs) await updateChatBadge()
}

// Here, and not in the message tab, since the app may start on any tab.
events.on('receiveEvent', countArrival)
events.on('hubConnected', () => void updateChatBadge())

async function askUnread(): Promise<number> {
  const answer = isDoctor()
    ? (await get(chatEndpoints.GetDoctorUnreadCount, undefined, { quiet: true }))?.Count
    : (await get(chatEndpoints.GetPatientChatContactList, undefined, { quiet: true }))?.UnreadCount
  return Number(answer)
}
