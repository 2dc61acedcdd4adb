import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import { onEvent } from '@/common/events'
import { getAccount } from '@/common/storage'
import { screenKey } from '@/platform/page'

interface Owned {
  /** The user's login has ended, which may leave his screens open. */
  leave(): void
  /** Somebody is there for whom the component has not loaded by itself; on a tab that may be a guest. */
  enter(): void
  hasFailed(): boolean
}

/** Whose data a component shows. */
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
  // It follows every login. Whoever hears it first closes the screens of somebody else, and loads what is his to load.
  onEvent('refreshIndexPage', () => {
    setTimeout(() => {
      if (!isOver && !owner.isPresent()) enter()
    })
  })
  return owner
}
