/**
 * What stood there before a form for a new record opened. Only what is not among it can be what the form has sent. In setup,
 * as `earlier` of a `NewRecord`:
 *
 *     const earlier = useEarlierIds(async () => (await loadMeals()).map(({ id }) => id))
 *
 * undefined where nobody knows.
 */
export function useEarlierIds<Id>(load: () => Promise<readonly Id[]>): () => Promise<readonly Id[] | undefined> {
  const ask = () => load().catch(() => undefined)
  let ids = ask()
  return async () => (await ids) ?? (ids = ask())
}
