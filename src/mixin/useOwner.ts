import { onScopeDispose } from 'vue'
import { onEvent } from '@/common/events'
import { getAccount } from '@/common/storage'

/**
 * Whose data a component shows. `leave` runs when the user's login has ended, which may leave his screens open; `enter` when
 * somebody has logged in for whom the component has not loaded by itself.
 */
export function useOwner({ leave, enter }: { leave(): void; enter(): void }) {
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
  onEvent('LoginOut', leave)
  // It follows every login. Whoever hears it first closes the screens of somebody else, and loads what is his to load.
  onEvent('refreshIndexPage', () => {
    setTimeout(() => {
      if (!isOver && !owner.isPresent()) enter()
    })
  })
  return owner
}
