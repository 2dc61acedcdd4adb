import { nextTick, watch } from 'vue'
import { screensBehindCamera } from './media/behindCamera'
import { addressFromOutside, openPage, pageStack, pressBack, restoreStack, switchTab } from './navigation'
import { isKnownRoute, isTabRoute, learnRoutes } from './routes'
import { addressOf, isStill, presentUser, topScreen } from './screens'

/** One history entry stands for each screen on the stack; each remembers the stack up to its own screen. */
interface Entry {
  index: number
  stack: string[]
  /** The users who have opened these screens, in the same order. */
  users?: string[]
}

const addresses = (): string[] => pageStack().map(addressOf)
const topIndex = (): number => pageStack().length - 1
const entryNow = (): Entry | null => history.state as Entry | null
/** The screens with which the app starts, the lowest first. */
const openedAddresses = (): string[] =>
  entryNow()?.stack ?? screensBehindCamera() ?? [addressInBar()].filter((address) => address !== undefined)
const addressInBar = (): string | undefined => (location.hash.startsWith('#/') ? location.hash.slice(1) : undefined)

/**
 * What the browser's list of visited pages keeps, also after a logout. So only ids may stand in it, no names, phone
 * numbers or readings.
 */
function inBar(address = ''): string {
  const [route = '', query = ''] = address.split('?')
  return query.split('&').every((pair) => /^\w+=[\w-]{0,10}$/.test(pair)) ? address : route
}

/** The longest wait for a step through the history. A browser may ignore it; then the next change mends the address. */
const travelLimitMs = 500

/**
 * Opens the screens that the browser's address names and keeps the address at the top screen from then on, so that
 * reload, the back button and the edge swipe work. The stack leads; history follows it.
 */
export async function followAddress(): Promise<void> {
  const opened = openedAddresses()
  if (!opened.every(isKnownRoute)) await learnRoutes().catch(console.warn)
  let at = entryNow()?.index ?? 0
  let travelling: ReturnType<typeof setTimeout> | undefined

  const write = (how: 'pushState' | 'replaceState', index: number): void => {
    const stack = addresses().slice(0, index + 1)
    const users = pageStack().map(({ user }) => user)
    history[how]({ index, stack, users } satisfies Entry, '', `#${inBar(stack.at(-1))}`)
    at = index
  }

  const travel = (index: number): void => {
    travelling = setTimeout(arrive, travelLimitMs)
    stepThroughHistory(index - at)
  }

  const follow = (): void => {
    if (travelling || topIndex() < 0) return
    if (at > topIndex()) return travel(topIndex())
    write('replaceState', at)
    while (at < topIndex()) write('pushState', at + 1)
  }

  const arrive = (): void => {
    clearTimeout(travelling)
    travelling = undefined
    at = Math.min(entryNow()?.index ?? 0, topIndex())
    follow()
  }

  const goBackTo = (index: number): void => {
    const before = at
    at = index
    for (let steps = before - index; steps > 0 && pressBack(); steps--);
    // A screen or a dialog has kept the back press to itself. The history entry of that screen still lies ahead, so the
    // browser goes forward to it. A new entry would not do: browsers pass over the entry before one that was made
    // without a tap.
    if (topIndex() > at) travel(Math.min(before, topIndex()))
    else follow()
  }

  /**
   * A screen below the top one has closed. The user still sees the same screen, so the history does not move. The entry
   * of the closed screen is left over until the top screen closes.
   */
  const forget = (): void => {
    if (!travelling) write('replaceState', at)
  }

  restoreStack(opened, entryNow()?.users)
  if (at > topIndex()) forget()
  else follow()

  watch([() => topScreen()?.id, topIndex], ([top], [before]) => (top === before ? forget() : follow()), {
    flush: 'post',
  })

  addEventListener('popstate', ({ hasUAVisualTransition = false }) => {
    if (travelling) return arrive()
    // The phone's own back gesture has already shown the movement.
    isStill.value = hasUAVisualTransition
    void nextTick(() => {
      isStill.value = false
    })

    const entry = entryNow()
    if (!entry) {
      // an address typed by hand, or a link
      at += 1
      openTyped(addressInBar()).then(follow, follow)
    } else if (entry.index < at) {
      goBackTo(entry.index)
    } else {
      const before = at
      at = entry.index
      for (const [place, address] of entry.stack.entries()) {
        const user = entry.users?.[place]
        if (place > before && (!user || user === presentUser())) openPage(addressFromOutside(address)).catch(follow)
      }
      follow()
    }
  })
}

async function openTyped(address: string | undefined): Promise<void> {
  if (!address) return
  await (isTabRoute(address) ? switchTab : openPage)(addressFromOutside(address))
}

/**
 * Web pages within a screen add entries of their own to the browser's history. `navigation`, which newer browsers have,
 * steps over them; `history.go` does not.
 */
function stepThroughHistory(steps: number): void {
  const { navigation } = globalThis as { navigation?: Navigation }
  const target = navigation?.currentEntry && navigation.entries()[navigation.currentEntry.index + steps]
  if (!navigation || !target) return history.go(steps)
  const { committed, finished } = navigation.traverseTo(target.key)
  for (const end of [committed, finished]) end?.catch(() => undefined) // `travelLimitMs` covers a step that fails
}
