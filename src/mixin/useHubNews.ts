import { chatMessageType } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { useScreen } from '@/platform/page'
import { type Shown, useSeenAgain, useSight } from './useSeenAgain'

/** What is younger has been loaded together with the connection. */
const freshMs = 60_000

/**
 * Keeps up to date what others write too: a meter sends readings, the counselor a plan. It loads again when the user comes
 * back to it, when a notification tells of readings, and when the phone is back in touch after a while; what could not be
 * loaded may come then. All of that happens once the user sees it.
 */
export function useHubNews(cards: readonly Shown[], renew = (card: Shown): unknown => card.reload()): void {
  const screen = useScreen()
  const whenSeen = useSight()
  function renewOlder(thanMs: number): void {
    if (!screen.isOnTop()) return // it is renewed when it is shown
    const isDue = ({ status, answeredAt }: Shown) =>
      status === 'failed' || (status !== 'loading' && !!answeredAt && Date.now() - answeredAt >= thanMs)
    if (cards.some(isDue)) whenSeen(() => cards.filter(isDue).forEach((card) => void renew(card)))
  }
  for (const card of cards) useSeenAgain(card, () => renew(card))
  onEvent('hubConnected', () => renewOlder(freshMs))
  onEvent('readingsCame', () => renewOlder(0))
}

/** Loads again as soon as the counselor tells of a new plan. */
export function usePlanNews(card: Pick<Shown, 'reload'>): void {
  onEvent('receiveEvent', ({ Type }) => {
    if (Type === chatMessageType.glucoseProgramme) void card.reload()
  })
}
