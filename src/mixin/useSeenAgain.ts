import { getCurrentInstance, hasInjectionContext, inject, onScopeDispose } from 'vue'
import { networkProblem } from '@/common/failure'
import * as toast from '@/common/toast'
import { screenKey } from '@/platform/page'

/** What a screen, a card or a list shows. */
export interface Shown {
  readonly status: string
  readonly answeredAt: number
  readonly isRefused: boolean
  reload(): unknown
}

const known = new WeakSet<Shown>()

/**
 * What the user sees again is asked for again: on a screen that another one has covered, on a tab, after another app. What he
 * scrolls or turns to later is asked for then, and what he does not see is not. What was refused would be again.
 *
 * `useLoaded` does this where it is told to (`renewed: true`), `usePagedRows` unless told otherwise.
 */
export function useSeenAgain(shown: Shown, ask: () => unknown = shown.reload): void {
  const screen = hasInjectionContext() ? inject(screenKey, undefined) : undefined
  if (!screen || known.has(shown)) return
  known.add(shown)
  const whenSeen = useSight()
  const isDue = () => (shown.status === 'failed' ? !shown.isRefused : shown.status !== 'loading' && !!shown.answeredAt)
  async function renew(): Promise<void> {
    const hasFailed = shown.status === 'failed'
    await ask()
    if (hasFailed && shown.status === 'failed') toast.takeBack(networkProblem) // he was told at the first time
  }
  const off = screen.hooks.on('show', () => {
    if (isDue()) whenSeen(() => isDue() && void renew())
  })
  onScopeDispose(off)
}

/** Does something once the component is in view: at once, or when the user scrolls or turns to it. */
export function useSight(): (act: () => void) => void {
  const instance = getCurrentInstance()
  let sight: IntersectionObserver | undefined
  onScopeDispose(() => sight?.disconnect())

  return (act) => {
    sight?.disconnect()
    const root = instance?.subTree.el as Node | null | undefined
    const element = root instanceof Element ? root : root?.parentElement
    const isLaidOut = document.documentElement.clientHeight > 0 // not so in a test
    if (!element?.isConnected || !isLaidOut) return act()
    sight = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ intersectionRatio }) => intersectionRatio > 0)) return
        sight?.disconnect()
        act()
      },
      { threshold: Number.EPSILON }, // the next tab touches the edge of this one
    )
    sight.observe(element)
  }
}
