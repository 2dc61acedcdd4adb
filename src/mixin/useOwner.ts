import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { onEvent } from '@/common/events'
import { getAccount } from '@/common/storage'
import { screenKey } from '@/platform/page'

interface Owned {
  /** Called when the user's login has ended. Their screens may stay open. */
  leave(): void
  /** Called when the data of another user have to be loaded. On a tab that may be a guest. */
  enter(): void
  hasFailed(): boolean
}

/** Remembers whose data a component shows, and tells it when the user changes. */
export function useOwner({ leave, enter, hasFailed }: Owned) {
  const isOnTab = hasInjectionContext() && inject(screenKey, undefined)?.isTab
  let account = getAccount()
  let isOver = false
  onScopeDispose(() => {
    isOver = true
  })

  const owner = {
    isPresent: () => account === getAccount(),
    change(): void {
      account = getAccount()
    },
    get account() {
      return account
    },
  }
  onEvent('LoginOut', () => {
    leave()
    if (isOnTab)
      setTimeout(() => {
        if (!isOver && hasFailed()) enter()
      })
  })
  // This event follows every login. While it is told, the screens of another user close. After that, each component
  // that is left loads its own data.
  onEvent('refreshIndexPage', () => {
    setTimeout(() => {
      if (!isOver && !owner.isPresent()) enter()
    })
  })
  return owner
}
