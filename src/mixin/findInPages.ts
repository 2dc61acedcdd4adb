interface Search<Row> {
  isIt: (row: Row) => boolean
  idOf: (row: Row) => unknown
  /** What comes after such a row cannot be it. */
  isPast?: (row: Row) => boolean
}

/**
 * Looks through a list, page by page from 1 on, and gives what is meant of the first page that has any. It ends with a page
 * that brings nothing new: some servers send their last one for ever.
 */
export async function findInPages<Row>(
  load: (page: number) => Promise<readonly Row[]>,
  { isIt, idOf, isPast = () => false }: Search<Row>,
): Promise<Row[]> {
  const known = new Set<unknown>()
  for (let page = 1; ; page++) {
    const rows = await load(page)
    const found = rows.filter(isIt)
    const isEnd = rows.every((row) => known.has(idOf(row)))
    if (found.length || isEnd || rows.some(isPast)) return found
    rows.forEach((row) => known.add(idOf(row)))
  }
}
