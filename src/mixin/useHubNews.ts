import { chatMessageType } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { isDeclined } from '@/common/failure'
import { useScreen } from '@/platform/page'
import { afterLoads, askAgain, type Shown, useSeenAgain, useSight } from './useSeenAgain'

/** After a new connection, only data that are older than this load again. */
const freshMs = 60_000

/**
 * Keeps cards up to date whose data others change: a meter sends readings, a counselor sets a plan. They load again when the
 * user comes back to them, when a notification tells of new readings, and when the phone has been offline for a while; that
 * also retries what has failed. A card that is out of sight waits until the user sees it.
 */
export function useHubNews(cards: readonly Shown[]): void {
  const screen = useScreen()
  const whenSeen = useSight()
  function renewOlder(thanMs: number): void {
    if (!screen.isOnTop()) return // it is renewed when it is shown
    const isDue = ({ status, failure, answeredAt }: Shown) =>
      status === 'failed'
        ? !isDeclined(failure)
        : status !== 'loading' && !!answeredAt && Date.now() - answeredAt >= thanMs
    if (cards.some(isDue)) whenSeen(() => cards.filter(isDue).forEach((card) => void askAgain(card)))
  }
  for (const card of cards) useSeenAgain(card)
  onEvent('hubConnected', () => renewOlder(freshMs))
  onEvent('readingsCame', () => afterLoads(cards, () => renewOlder(0)))
}

/** Loads the card again when a chat message tells of a new plan. */
export function usePlanNews(card: Pick<Shown, 'reload'>): void {
  onEvent('receiveEvent', ({ Type }) => {
    if (Type === chatMessageType.glucoseProgramme) void card.reload()
  })
}
