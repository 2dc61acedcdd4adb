import { watch } from 'vue'
import { openPage, pageStack, pressBack, type PageUrl, restoreStack } from './navigation'
import { topScreen, writeAddress } from './screens'

/** One history entry stands for each screen on the stack; each remembers the stack up to its own screen. */
interface Entry {
  index: number
  stack: string[]
}

const addresses = (): string[] => pageStack().map(writeAddress)
const entryNow = (): Entry | null => history.state as Entry | null
const addressInBar = (): string | undefined => location.hash.startsWith('#/') ? location.hash.slice(1) : undefined

/** A browser may ignore a step through its history; then the address catches up with the next change. */
const travelLimitMs = 500

/**
 * Opens the screens that the browser's address names and keeps the address at the top screen from then on, so that
 * reload, the back button and the edge swipe work. The stack leads; history follows it.
 */
export function followAddress(): void {
  let at = entryNow()?.index ?? 0
  let travelling: ReturnType<typeof setTimeout> | undefined

  const write = (how: 'pushState' | 'replaceState', index: number): void => {
    const stack = addresses().slice(0, index + 1)
    history[how]({ index, stack } satisfies Entry, '', `#${stack.at(-1) ?? ''}`)
    at = index
  }

  const follow = (): void => {
    const top = pageStack().length - 1
    if (travelling || top < 0) return
    if (at > top) {
      travelling = setTimeout(arrive, travelLimitMs)
      history.go(top - at)
      return
    }
    write('replaceState', at)
    while (at < top) write('pushState', at + 1)
  }

  const arrive = (): void => {
    clearTimeout(travelling)
    travelling = undefined
    at = Math.min(entryNow()?.index ?? 0, pageStack().length - 1)
    follow()
  }

  const opened = addressInBar()
  restoreStack(entryNow()?.stack ?? (opened ? [opened] : []))
  at = Math.min(at, pageStack().length - 1)
  follow()

  watch(() => topScreen()?.id, follow, { flush: 'post' })

  addEventListener('popstate', () => {
    if (travelling) return arrive()
    const entry = entryNow()
    const typed = addressInBar()
    if (!entry) { // an address typed by hand, or a link
      at += 1
      if (typed) openPage(typed as PageUrl).catch(follow)
      return
    }
    const before = at
    at = entry.index
    if (entry.index < before) {
      for (let steps = before - entry.index; steps > 0 && pressBack(); steps--);
    } else {
      for (const address of entry.stack.slice(before + 1)) openPage(address as PageUrl).catch(follow)
    }
    follow()
  })
}
