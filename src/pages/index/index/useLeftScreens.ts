import { onScopeDispose } from 'vue'
import { events } from '@/common/events'
import { getAccount } from '@/common/storage'
import { goBack, pageStack, type Screen } from '@/platform/navigation'

/**
 * A login that a server has ended leaves the user's screens open, so that he can log in again and go on there. When somebody
 * else logs in, they close.
 */
export function useLeftScreens(): void {
  let owner = getAccount()
  let left: readonly Screen[] = []

  onScopeDispose(
    events.on('LoginOut', () => {
      left = pageStack().filter(({ isTab }) => !isTab)
    }),
  )
  onScopeDispose(
    events.on('refreshIndexPage', () => {
      // follows every login
      const account = getAccount()
      if (!account) return
      const lowest = account === owner ? -1 : pageStack().findIndex((screen) => left.includes(screen))
      owner = account
      left = []
      if (lowest >= 0) void goBack(pageStack().length - lowest)
    }),
  )
}
