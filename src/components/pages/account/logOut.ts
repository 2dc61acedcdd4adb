import { closeSignalR } from '@/common/chatClient'
import { loginOut } from '@/common/loginUtil'
import { tabs } from '@/common/tabs'
import { deleteAlias } from '@/nativeplugins/youMengPushPlugin'
import { removeTabBadge } from '@/platform/navigation'

/** Ends the login on this phone; no server hears of it. Whatever fails, the rest is done. */
export function logOut(): void {
  for (const step of [deleteAlias, closeSignalR, loginOut, () => removeTabBadge(tabs.message)]) {
    try {
      step()
    } catch (error) {
      console.error('logOut', error)
    }
  }
}
