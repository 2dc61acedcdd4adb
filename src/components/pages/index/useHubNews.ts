import { chatMessageType } from '@/common/chatTypes'
import { onEvent } from '@/common/events'
import type { Loaded } from '@/mixin/useLoaded'

/** What is younger has been loaded together with the connection. */
const freshMs = 60_000

/** Loads again when the phone is back in touch after a while: a meter may have sent readings, the counselor a plan. */
export function useHubNews(cards: readonly Pick<Loaded<unknown>, 'answeredAt' | 'reload'>[]): void {
  onEvent('hubConnected', () => {
    for (const card of cards) if (card.answeredAt && Date.now() - card.answeredAt > freshMs) void card.reload()
  })
}

/** Loads again as soon as the counselor tells of a new plan. */
export function usePlanNews(card: Pick<Loaded<unknown>, 'reload'>): void {
  onEvent('receiveEvent', ({ Type }) => {
    if (Type === chatMessageType.glucoseProgramme) void card.reload()
  })
}
