import { chatMessageType } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import { onShow } from '@/platform/page'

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
 * Loads again when the user comes back to the cards or the phone is back in touch after a while: a meter may have sent readings,
 * the counselor a plan. What could not be loaded may come now.
 */
export function useHubNews(cards: readonly Shown[]): void {
  const isOld = ({ status, answeredAt }: Shown, ms: number) =>
    status !== 'loading' && !!answeredAt && Date.now() - answeredAt > ms
  function renew(olderThanMs: number): void {
    for (const card of cards) if (card.status === 'failed' || isOld(card, olderThanMs)) void card.reload()
  }
  onShow(() => renew(lookMs))
  onEvent('hubConnected', () => renew(freshMs))
}

/** Loads again as soon as the counselor tells of a new plan. */
export function usePlanNews(card: Pick<Shown, 'reload'>): void {
  onEvent('receiveEvent', ({ Type }) => {
    if (Type === chatMessageType.glucoseProgramme) void card.reload()
  })
}
