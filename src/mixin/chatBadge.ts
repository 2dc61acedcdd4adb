import { chatEndpoints } from '@/api/chat'
import { get } from '@/common/request'
import { getAccount, isDoctor } from '@/common/storage'
import { tabs } from '@/common/tabs'
import { removeTabBadge, setTabBadge } from '@/platform/navigation'

let lastAsked = 0

/** Asks how many conversations wait to be read, and puts the number on the message tab. A failure leaves what stands there. */
export async function updateChatBadge(): Promise<void> {
  const account = getAccount()
  if (!account) return
  const asked = ++lastAsked
  try {
    const count = await askUnread()
    if (asked !== lastAsked || account !== getAccount()) return
    if (count > 0) setTabBadge(tabs.message, String(count))
    else removeTabBadge(tabs.message)
  } catch (error) {
    console.log('unread chats', error)
  }
}

async function askUnread(): Promise<number> {
  const answer = isDoctor()
    ? (await get(chatEndpoints.GetDoctorUnreadCount))?.Count
    : (await get(chatEndpoints.GetPatientChatContactList))?.UnreadCount
  return Number(answer)
}
