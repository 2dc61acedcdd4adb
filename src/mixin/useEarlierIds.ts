/**
 * Remembers which records were there before a form for a new one opened, since none of them can be what the form has sent.
 * In setup, as `earlier` of a `NewRecord`:
 *
 *     const earlier = useEarlierIds(async () => (await loadMeals()).map(({ id }) => id))
 *
 * The ids are undefined if they could not be loaded.
 */
export function useEarlierIds<Id>(load: () => Promise<readonly Id[]>): () => Promise<readonly Id[] | undefined> {
  const ask = () => load().catch(() => undefined)
  let ids = ask()
  return async () => (await ids) ?? (ids = ask())
}
