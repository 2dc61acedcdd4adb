import { getCurrentInstance, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { isDeclined, networkProblem, RequestFailure } from '@/common/failure'
import * as toast from '@/common/toast'
import { screenKey } from '@/platform/page'

/** What a screen, a card or a list shows. */
export interface Shown {
  readonly status: string
  readonly answeredAt: number
  /** Why the latest try has brought no answer. */
  readonly failure: unknown
  reload(): unknown
  /** As `reload`, but without a sign that something loads. */
  renew?(): unknown
}

const known = new WeakSet<Shown>()

/**
 * Loads `shown` again whenever the user comes back to it: from a screen above, by a tab or from another app. If it is
 * out of sight then, it loads when they scroll or turn to it.
 *
 * `usePagedRows` calls this for every list, `useLoaded` only with `renewed: true`.
 */
export function useSeenAgain(shown: Shown, ask?: () => unknown): void {
  const screen = hasInjectionContext() ? inject(screenKey, undefined) : undefined
  if (!screen || known.has(shown)) return
  known.add(shown)
  const whenSeen = useSight()
  const isDue = () =>
    shown.status === 'failed' ? !isDeclined(shown.failure) : shown.status !== 'loading' && !!shown.answeredAt
  const renew = () => {
    if (isDue()) whenSeen(() => isDue() && void askAgain(shown, ask))
  }
  let wasLoading = false
  const offs = [
    screen.hooks.on('hide', () => {
      wasLoading = shown.status === 'loading'
    }),
    screen.hooks.on('show', () => {
      if (wasLoading) afterLoads([shown], renew)
      else renew()
    }),
  ]
  onScopeDispose(() => offs.forEach((off) => off()))
}

/** Waits for answers that are on their way already, since they may not contain what has just changed. */
export function afterLoads(all: readonly Shown[], renew: () => void): void {
  const areLoading = () => all.some(({ status }) => status === 'loading')
  if (areLoading()) watch(areLoading, renew, { once: true })
  else renew()
}

/**
 * Loads something again because the app wants it, not the user. If that fails for the same reason as before, they are
 * not told a second time.
 */
export async function askAgain(shown: Shown, ask = shown.renew ?? shown.reload): Promise<void> {
  const before = wordsOf(shown.failure)
  await ask()
  const words = wordsOf(shown.failure)
  if (words && words === before) toast.takeBack(words)
}

const wordsOf = (failure: unknown): string =>
  failure instanceof RequestFailure && failure.isTold ? failure.text || networkProblem : ''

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
      { threshold: Number.EPSILON }, // a tab beside the visible one touches its edge
    )
    sight.observe(element)
  }
}
