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
 * What a change of the user means whatever screen is open. A login that a server has ended leaves the user's screens open, so
 * that he can log in again and go on there; when he does not, or somebody else does, they close. The same happens when another
 * tab of the browser has changed the user: nothing that this tab still shows may be saved under the new name.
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
  // Nobody is logged in now, or somebody whose password login has ended before its phone was bound: it holds all the same.
  events.on('LoginCancel', closeLeftScreens)
  onOtherTabWrite(() => {
    clearTimeout(writing)
    writing = setTimeout(followChange, writingMs)
  })
  onAppShow(followChange)
  events.on('tokenOfAnother', followChange)
}
