import { onBeforeMount, onScopeDispose, reactive, shallowReactive } from 'vue'
import { isExpected } from '@/common/failure'
import { isSame } from '@/common/plainData'
import { useOwner } from '@/mixin/useOwner'
import { useSeenAgain } from '@/mixin/useSeenAgain'
import { Cancelled } from '@/platform/cancelled'
import { reportUncaughtError } from '@/platform/runtime'

export interface Page {
  /** From 1. */
  num: number
  size: number
}

/** The rows of one page. More pages follow while a page is full or nearly so, unless `more` knows better. */
export type PageAnswer<Row> = readonly Row[] | { rows: readonly Row[]; more: boolean }

type PagingStatus =
  | 'idle' // nothing was asked for yet
  | 'loading' // from page 1; the rows of before stay until the answer is there
  | 'loadingMore'
  | 'failed'
  | 'failedMore'
  | 'ready' // more pages follow
  | 'finished'

export interface PagingOptions<Row> {
  size?: number
  /**
   * What tells one row from another. With it a row is shown once, though a server sends it again when others were
   * added before it, none is missed after some were changed or taken out, and the list keeps its place over a reload.
   */
  key?: keyof Row | ((row: Row) => unknown)
  /** false: nothing is loaded before the first `restart` or `reload`. */
  auto?: boolean
  /** false: it is not asked for again by itself when the user comes back to it. */
  renewed?: boolean
}

/** The rows that a `RefreshList` shows, and what a screen can do with them. */
export interface PagedRows<Row> {
  readonly rows: readonly Row[]
  readonly status: PagingStatus
  /** The rows still answer the question before the last `restart`. */
  readonly outdated: boolean
  /** When the server gave the rows; 0: there are none yet. */
  readonly answeredAt: number
  /** Neither a later try that has failed nor a change elsewhere speaks against the rows. */
  readonly isCurrent: boolean
  /** Why the latest try has failed. */
  readonly failure: unknown
  /** What loads was asked for by nobody, and shows no sign. */
  readonly isQuiet: boolean
  /** The same question again, as after an edit on another screen: the user keeps the place in the list. */
  reload(): void
  /** The same where nobody has asked for it: no sign shows. Ends with the answer; never rejects. */
  renew(): Promise<void>
  /** Another question (a filter, a search), or the same from the top. */
  restart(): void
  /** The next page, if one follows. */
  next(): void
  /** Once more what has failed. */
  retry(): void
  /** Changes the rows without asking the server: `list.update((rows) => rows.filter(({ id }) => id !== deleted))`. */
  update(change: (rows: readonly Row[]) => readonly Row[]): void
  /** Something has changed that the rows do not show. */
  outdate(): void
  keyOf(row: Row, index: number): PropertyKey
  /** How many rows lie above the lower edge of the screen, 0 at the top; the list that shows them writes it. */
  rowsInView: number
  /** The index of the uppermost row in view, written by the list, too. */
  firstInView: number
  /** Scrolls so that this row stands at the top. Only a list that draws row by row can do it. */
  showRow(index: number): void
}

/**
 * What is no record is dropped on its way here, so a page that lacks up to a fifth of its rows may have been full. Without a
 * key the page after the last must not be asked for, since some servers then send the last one again.
 */
const mostOddRows = 1 / 5

/** So many pages without a new row, and the server is taken to send the same one for ever. */
const mostBarrenPages = 3

/**
 * Keeps the rows of a paged list. To be called in setup; the first page is asked for once setup is through.
 * `load` gives the rows of a page or rejects; an answer that a newer load has overtaken is dropped.
 */
export function usePagedRows<Row>(
  load: (page: Page) => Promise<PageAnswer<Row>>,
  { size = 10, key, auto = true, renewed = true }: PagingOptions<Row> = {},
): PagedRows<Row> {
  const owner = useOwner({ leave, enter, hasFailed: () => list.status === 'failed' })
  let newest = 0
  let pages = 0
  /** The last page that was asked for since the list began at page 1: no new row before it is no sign of the end. */
  let farthest = 0
  let barrenPages = 0
  /**
   * Rows taken out or changed since the last page came. The server may have taken out as many, since a changed row may not
   * pass the list's filter any more, and its later rows have then moved up.
   */
  let touched = 0

  const list = shallowReactive({
    rows: [] as readonly Row[],
    status: 'idle' as PagingStatus,
    outdated: false,
    answeredAt: 0,
    isCurrent: false,
    failure: undefined as unknown,
    isQuiet: false,
    rowsInView: 0,
    firstInView: 0,
    showRow: (_index: number): void => {},
    keyOf: (row: Row, index: number) => (idOf(row) ?? `#${index}`) as PropertyKey,
    reload: () => void loadAnew(pagesInView),
    // With the page that was fetched ahead: without it the list would shrink, and fetch it once more.
    renew: () => loadAnew(() => Math.min(farthest, pagesInView() + 1), true),
    restart() {
      list.outdated = list.rows.length > 0
      void loadAnew(() => 1)
    },
    next() {
      if (list.status === 'ready' || list.status === 'failedMore') void loadNext()
    },
    retry: () => (list.status === 'failedMore' ? list.next() : list.reload()),
    outdate() {
      list.isCurrent = false
      touched++
      if (list.status === 'loading') askOnceMore() // the answer under way may not know of the change
    },
    update(change: (rows: readonly Row[]) => readonly Row[]) {
      const before = list.rows
      list.rows = withUnchanged(change(before).map(observed))
      const stay = new Set(list.rows)
      const gone = before.filter((row) => !stay.has(row)).length
      touched += gone
      // The answer under way may not know of the change, or its page may begin a row too late.
      if (list.status === 'loading') askOnceMore()
      else if (list.status === 'loadingMore' && gone) void loadNext()
    },
  })

  /** An odd row has none (readers make 0 or an empty text of what is missing); it must not take the others with it. */
  function idOf(row: Row): unknown {
    try {
      return (typeof key === 'function' ? key(row) : key !== undefined && row[key]) || undefined
    } catch {
      return undefined
    }
  }

  /** Down to where the user reads, with room for a row that is new above. */
  const pagesInView = (): number => (list.outdated ? 1 : Math.floor(list.rowsInView / size) + 1)

  const askOnceMore = (): void => void (list.isQuiet ? list.renew() : list.reload())

  /** Whoever scrolls on meanwhile finds the rows that he has reached, too: `lastPage` is asked after each answer. */
  async function loadAnew(lastPage: () => number, isQuiet = false): Promise<void> {
    if (!owner.isPresent()) forget()
    const mine = ++newest
    Object.assign(list, { status: 'loading', failure: undefined, isQuiet })
    try {
      let rows: readonly Row[] = []
      let num = 0
      let more = true
      do {
        const answer = await ask(++num)
        if (mine !== newest) return
        rows = withNew(rows, answer.rows)
        more = answer.more
      } while (more && num < lastPage())
      touched = barrenPages = farthest = 0
      Object.assign(list, { outdated: false, isCurrent: true, answeredAt: Date.now() })
      show(withUnchanged(rows), num, more)
    } catch (error) {
      if (mine === newest) fail('failed', error)
    }
  }

  async function loadNext(): Promise<void> {
    const mine = ++newest
    const num = key === undefined ? pages + 1 : Math.max(1, Math.floor((pages * size - touched) / size) + 1)
    Object.assign(list, { status: 'loadingMore', isQuiet: false })
    try {
      const answer = await ask(num)
      if (mine !== newest) return
      const rows = withNew(list.rows, answer.rows)
      if (rows.length > list.rows.length) barrenPages = 0
      else if (num > farthest) barrenPages++
      touched = 0
      show(rows, num, answer.more && barrenPages < mostBarrenPages)
    } catch (error) {
      if (mine === newest) fail('failedMore', error)
    }
  }

  async function ask(num: number): Promise<{ rows: readonly Row[]; more: boolean }> {
    const answer = await load({ num, size })
    if (!owner.isPresent()) enter() // which overtakes this try
    if (!answer) return { rows: [], more: false } // some servers say null for nothing
    if ('rows' in answer) return answer
    const leastOfFull = key === undefined ? size : Math.ceil(size * (1 - mostOddRows))
    return { rows: answer, more: answer.length >= leastOfFull }
  }

  function withNew(shown: readonly Row[], rows: readonly Row[]): readonly Row[] {
    // Without a key nothing but the whole page tells that the server sends its last one again.
    if (key === undefined && rows.length && isSame(rows, shown.slice(-rows.length))) return shown
    const known = new Set(key === undefined ? [] : shown.map(idOf))
    const isNew = (row: Row): boolean => {
      const id = idOf(row)
      return id === undefined || (!known.has(id) && !!known.add(id))
    }
    return [...shown, ...rows.filter(isNew).map(observed)]
  }

  /** What is as it was is not drawn anew. */
  function withUnchanged(rows: readonly Row[]): readonly Row[] {
    const before = new Map(list.rows.map((row, index) => [list.keyOf(row, index), row]))
    const merged = rows.map((row, index) => {
      const shown = before.get(list.keyOf(row, index))
      return shown !== undefined && isSame(shown, row) ? shown : row
    })
    const isUnchanged = merged.length === list.rows.length && merged.every((row, index) => row === list.rows[index])
    return isUnchanged ? list.rows : merged
  }

  function show(rows: readonly Row[], lastPage: number, more: boolean): void {
    pages = lastPage
    farthest = Math.max(farthest, lastPage)
    list.rows = rows
    list.status = more ? 'ready' : 'finished'
  }

  function fail(status: 'failed' | 'failedMore', error: unknown): void {
    console.warn('A page of a list could not be loaded', error)
    if (!isExpected(error)) reportUncaughtError(error)
    list.status = status
    if (status === 'failed') Object.assign(list, { isCurrent: false, failure: error })
  }

  function forget(): void {
    newest++
    owner.change()
    Object.assign(list, { rows: [], answeredAt: 0, outdated: false })
  }

  function leave(): void {
    if (list.status === 'idle') return
    forget()
    Object.assign(list, { status: 'failed', failure: new Cancelled() })
  }

  function enter(): void {
    if (list.status !== 'idle') list.restart()
  }

  if (auto) onBeforeMount(list.restart)
  if (renewed) useSeenAgain(list)
  onScopeDispose(() => newest++)
  return list
}

/** A screen may change a field of a row and sees it drawn. */
const observed = <Row>(row: Row): Row => (typeof row === 'object' && row !== null ? (reactive(row) as Row) : row)
