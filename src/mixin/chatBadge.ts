import { chatEndpoints } from '@/api/chat'
import { connectsWithin } from '@/common/chatClient'
import type { ChatMessage } from '@/common/chatTypes'
import { events } from '@/common/events'
import { get } from '@/common/request'
import { getAccount, isDoctor } from '@/common/storage'
import { tabs } from '@/common/tabs'
import { removeTabBadge, setTabBadge } from '@/platform/navigation'

/** Within this time an open conversation says that the user sees a message. */
const settlingMs = 300
const patienceMs = 3_000
/** A count as young as this holds, since the hub has told of all that has come meanwhile. */
const freshMs = 5_000

let lastAsked = 0
/** By `performance.now()`. */
let askedAt = -Infinity
let arrivals: readonly ChatMessage[] = []

/** A message that has come counts, unless an open conversation has it before the user. */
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

/** Asks how many messages wait to be read, and puts the number on the message tab. A failure leaves what stands there. */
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

/** For a tab that is shown or loads anew. After a login several do, while the hub connects: one count serves them all. */
export async function renewChatBadge(): Promise<void> {
  if (!(await connectsWithin(patienceMs)) || performance.now() - askedAt > freshMs) await updateChatBadge()
}

// Whatever tab is open: a phone may begin anew on any of them.
events.on('receiveEvent', countArrival)
events.on('hubConnected', () => void updateChatBadge())

async function askUnread(): Promise<number> {
  const answer = isDoctor()
    ? (await get(chatEndpoints.GetDoctorUnreadCount, undefined, { quiet: true }))?.Count
    : (await get(chatEndpoints.GetPatientChatContactList, undefined, { quiet: true }))?.UnreadCount
  return Number(answer)
}
