import { reportUncaughtError } from '@/platform/runtime'

/** A card loads at each `start` and reports `finish` once for it. */
interface DataCard<Given extends unknown[]> {
  start(...given: Given): unknown
}

/** The side of a stack that `StackCard` sees. */
export interface CardStack {
  placeCard(place: symbol, card: unknown): void
  componentFinish(place: symbol, isLoaded?: boolean): void
}

/**
 * Starts the cards on a screen together and tells when all have finished. Each stands in a `StackCard`:
 *
 *     const cards = useCardStack<[TransferPatientInfo]>()
 *     <StackCard :is="GlucoseList" :stack="cards" @share-click="share" />
 *
 *     await loading.show('加载中', cards.startCards(patient))
 */
export function useCardStack<Given extends unknown[] = []>() {
  const cards = new Map<symbol, DataCard<Given>>()
  /** The cards that have not finished yet. */
  const waiting = new Set<symbol>()
  /** What the cards were started with; a card that comes onto the screen later joins them. */
  let given: Given | undefined
  let allLoaded = true
  let end: ((allLoaded: boolean) => void) | undefined

  /** Ends with whether every card could load. */
  function startCards(...next: Given): Promise<boolean> {
    given = next
    allLoaded = true
    waiting.clear()
    for (const place of cards.keys()) waiting.add(place)
    return new Promise((resolve) => {
      end = resolve
      for (const place of cards.keys()) void start(place, next)
      if (!waiting.size) resolve(true)
    })
  }

  /** One card that cannot start holds up none of the others. */
  async function start(place: symbol, next: Given): Promise<void> {
    try {
      await cards.get(place)?.start(...next)
    } catch (error) {
      reportUncaughtError(error)
      componentFinish(place, false)
    }
  }

  /** For a moment Vue also gives what stands in the place of a card whose code is on its way. */
  const isCard = (card: unknown): card is DataCard<Given> =>
    typeof (card as DataCard<Given> | null)?.start === 'function'

  function placeCard(place: symbol, card: unknown): void {
    if (!isCard(card)) {
      cards.delete(place)
      componentFinish(place)
    } else if (cards.get(place) !== card) {
      cards.set(place, card)
      if (!given) return
      waiting.add(place)
      void start(place, given)
    }
  }

  function componentFinish(place: symbol, isLoaded = true): void {
    if (!waiting.delete(place)) return
    allLoaded &&= isLoaded
    if (!waiting.size) end?.(allLoaded)
  }

  /** Until the next `startCards` the cards may be exchanged. */
  const holdCards = (): void => {
    given = undefined
  }

  /** False once a card has failed since the last start, also one that came onto the screen after all others had finished. */
  const haveLoaded = (): boolean => allLoaded

  return { placeCard, componentFinish, startCards, holdCards, haveLoaded }
}
