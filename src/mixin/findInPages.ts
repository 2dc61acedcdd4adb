interface Search<Row> {
  isIt: (row: Row) => boolean
  idOf: (row: Row) => unknown
  /** True for a row after which the search can end, since the list is sorted. */
  isPast?: (row: Row) => boolean
}

/**
 * Searches a list page by page, and gives the matching rows of the first page that has any. The search ends with a page that
 * brings nothing new, since some servers send their last page for ever.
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
