import { getCurrentInstance, onScopeDispose } from 'vue'
import { chatMessageType } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { onShow, useScreen } from '@/platform/page'

/** What is younger has been loaded together with the connection. */
const freshMs = 60_000
/** Whoever was away for less has seen nothing that could contradict a card. */
const lookMs = 3_000

/** A card or a list. */
interface Shown {
  readonly status: string
  readonly answeredAt: number
  reload(): unknown
}

/**
 * Keeps up to date what others write too: a meter sends readings, the counselor a plan. It loads again when a notification
 * tells of readings, and when the user comes back to it or the phone is back in touch after a while; what could not be
 * loaded may come then. All of that happens once the user sees it.
 */
export function useHubNews(cards: readonly Shown[]): void {
  const screen = useScreen()
  const whenSeen = useSight()
  const isOld = ({ status, answeredAt }: Shown, ms: number) =>
    status !== 'loading' && !!answeredAt && Date.now() - answeredAt >= ms
  function renew(olderThanMs: number): void {
    const isDue = (card: Shown) => card.status === 'failed' || isOld(card, olderThanMs)
    if (cards.some(isDue)) whenSeen(() => cards.filter(isDue).forEach((card) => void card.reload()))
  }
  onShow(() => renew(lookMs))
  onEvent('hubConnected', () => renew(freshMs))
  onEvent('readingsCame', () => screen.isOnTop() && renew(0)) // else it is renewed when it is shown
}

/** Loads again as soon as the counselor tells of a new plan. */
export function usePlanNews(card: Pick<Shown, 'reload'>): void {
  onEvent('receiveEvent', ({ Type }) => {
    if (Type === chatMessageType.glucoseProgramme) void card.reload()
  })
}

/** Does something once the component is in view: at once, or when the user scrolls or turns to it. */
function useSight(): (act: () => void) => void {
  const instance = getCurrentInstance()
  let sight: IntersectionObserver | undefined
  onScopeDispose(() => sight?.disconnect())

  return (act) => {
    sight?.disconnect()
    const root = instance?.subTree.el as Node | null | undefined
    const element = root instanceof Element ? root : root?.parentElement
    if (!element?.isConnected || !document.body.offsetHeight) return act() // nothing is laid out in a test
    sight = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      sight?.disconnect()
      act()
    })
    sight.observe(element)
  }
}
