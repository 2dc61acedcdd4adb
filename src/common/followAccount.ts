import { closeLeftScreens, removeTabBadge } from '@/platform/navigation'
import { onOtherTabWrite } from '@/platform/otherTabs'
import { onAppShow } from '@/platform/runtime'
import { connect } from './chatClient'
import { events } from './events'
import { getAccount } from './storage'
import { tabs } from './tabs'

/** A login is written in several steps, of which another tab hears one by one. */
const writingMs = 50

/**
 * Follows every change of the user, whatever screen is open. When a server ends the login, the user's screens stay
 * open, so that they can log in again and go on there. If they do not, or if somebody else logs in, the screens close.
 * They also close when another tab of the browser has changed the user: nothing that this tab still shows may be saved
 * under the new name.
 */
export function followAccount(): void {
  let account = getAccount()
  let writing: ReturnType<typeof setTimeout> | undefined

  function followChange(): void {
    clearTimeout(writing)
    if (getAccount() === account) return
    if (account) {
      events.emit('refreshMyPage', {})
      events.emit('LoginOut', {})
    }
    if (!getAccount()) return closeLeftScreens()
    events.emit('refreshIndexPage', {})
    events.emit('refreshMyPage', {})
    connect()
  }

  events.on('LoginOut', () => {
    account = ''
    removeTabBadge(tabs.message)
  })
  events.on('refreshIndexPage', () => {
    // follows every login
    account = getAccount()
    closeLeftScreens()
  })
  // The login page was left. Now nobody is logged in, or a user who has given their password but has bound no phone.
  events.on('LoginCancel', closeLeftScreens)
  onOtherTabWrite(() => {
    clearTimeout(writing)
    writing = setTimeout(followChange, writingMs)
  })
  onAppShow(followChange)
  events.on('tokenOfAnother', followChange)
}
