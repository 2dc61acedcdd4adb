/** A card reports `finish` once for each `start`. */
interface HomeCard {
  start(): void
}

/** Starts the cards on the screen together and tells when all have finished. */
export function useCardStack() {
  const cards = new Map<number, HomeCard>()
  /** A card that comes onto the screen after the others were started joins them. */
  let mayJoin = false
  let componentCount = 0
  let finishCount = 0
  let allLoaded = true
  let end: ((allLoaded: boolean) => void) | undefined

  /** Says in the end whether every card could load. */
  function startCards(): Promise<boolean> {
    mayJoin = true
    componentCount = cards.size
    finishCount = 0
    allLoaded = true
    return new Promise((resolve) => {
      end = resolve
      for (const card of cards.values()) card.start()
      if (!componentCount) resolve(true)
    })
  }

  function placeCard(place: number, card: HomeCard | null): void {
    if (!card) cards.delete(place)
    else if (cards.get(place) !== card) {
      cards.set(place, card)
      if (!mayJoin) return
      componentCount++
      card.start()
    }
  }

  function componentFinish(isLoaded: boolean): void {
    allLoaded &&= isLoaded
    if (++finishCount === componentCount) end?.(allLoaded)
  }

  /** Until the next `startCards` the cards may be exchanged. */
  const holdCards = (): void => {
    mayJoin = false
  }

  return { placeCard, componentFinish, startCards, holdCards }
}
