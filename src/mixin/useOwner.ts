import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { onEvent } from '@/common/events'
import { getAccount } from '@/common/storage'
import { screenKey } from '@/platform/page'

interface Owned {
  /** Called when the user's login has ended. His screens may stay open. */
  leave(): void
  /** Called when somebody is there whose data the component has not loaded yet; on a tab that may be a guest. */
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
  // This event follows every login. Whoever hears it first closes the screens of another user; then each component that is
  // left loads its own data.
  onEvent('refreshIndexPage', () => {
    setTimeout(() => {
      if (!isOver && !owner.isPresent()) enter()
    })
  })
  return owner
}
