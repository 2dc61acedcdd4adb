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

/** The rows of one page. Without `more`, another page follows if this one is full or nearly full. */
export type PageAnswer<Row> = readonly Row[] | { rows: readonly Row[]; more: boolean }

type PagingStatus =
  | 'idle' // nothing was asked for
  | 'loading' // from page 1; the old rows stay until the answer comes
  | 'loadingMore'
  | 'failed'
  | 'failedMore'
  | 'ready' // more pages follow
  | 'finished'

export interface PagingOptions<Row> {
  size?: number
  /**
   * Tells the rows apart, such as their id. With a key, a row is shown once even if the server sends it again because
   * others were added before it. No row is missed after some were changed or removed. And the list keeps its place when
   * it loads again.
   */
  key?: keyof Row | ((row: Row) => unknown)
  /** false: nothing is loaded before the first `restart` or `reload`. */
  auto?: boolean
  /**
   * Gives the present state of the shown rows. Behind them it puts the new ones among the server's first rows, of which
   * it looks at as many. `areAll`: the list has no more pages. With this option, each row stays in its place when the
   * user comes back. Without it, the list loads its pages again.
   */
  renewRows?: (rows: readonly Row[], areAll: boolean) => Promise<readonly Row[]>
}

/** The rows that a `RefreshList` shows, and what a screen can do with them. */
export interface PagedRows<Row> {
  readonly rows: readonly Row[]
  readonly status: PagingStatus
  /** Whether the rows still belong to the filter or search before the last `restart`. */
  readonly outdated: boolean
  /** When the server gave the rows; 0 if there are none yet. */
  readonly answeredAt: number
  /** False after a failed reload, or if something has changed that the rows do not show yet. */
  readonly isCurrent: boolean
  /** Why the latest try has failed. */
  readonly failure: unknown
  /** Whether the list is loading in the background, without a sign on the screen. */
  readonly isQuiet: boolean
  /** Loads the rows again, as after an edit on another screen. The user keeps their place in the list. */
  reload(): void
  /** Like `reload`, but without a sign on the screen. Ends when the answer is there, and never rejects. */
  renew(): Promise<void>
  /** Begins anew at the top, mostly with another filter or search. */
  restart(): void
  /** Loads the next page, if there is one. */
  next(): void
  /** Repeats the load that has failed. */
  retry(): void
  /** Changes the rows without asking the server: `list.update((rows) => rows.filter(({ id }) => id !== deleted))`. */
  update(change: (rows: readonly Row[]) => readonly Row[]): void
  /** Call it when something has changed that the rows do not show yet. */
  outdate(): void
  keyOf(row: Row, index: number): PropertyKey
  /**
   * How many rows lie above the lower edge of the screen, 0 at the top. The component that draws the list sets this and
   * `firstInView`.
   */
  rowsInView: number
  /** The index of the uppermost row in view. */
  firstInView: number
  /** Scrolls so that this row stands at the top. It works only in lists that draw each row by itself. */
  showRow(index: number): void
}

/**
 * The part of a full page that may be missing, since endpoints leave out odd records. It counts only for lists with a
 * key. Without a key, a page after the last must not be asked for: some servers then send the last one again.
 */
export const mostOddRows = 1 / 5

/** After this many pages without another row the list ends: the server seems to send the same page again and again. */
const mostBarrenPages = 3

const mostPagesAtOnce = 6

/**
 * Asks for the page `first`, and at the same time for some of those up to `last`. One after another would take long for
 * a user far down the list.
 */
export function askTogether<Answer>(
  ask: (num: number) => Promise<Answer>,
  first: number,
  last: number,
): Promise<Answer>[] {
  const count = Math.max(1, Math.min(last - first + 1, mostPagesAtOnce))
  const answers = Array.from({ length: count }, (_, index) => ask(first + index))
  answers.forEach((answer) => answer.catch(() => {})) // a failure counts only for callers that await this page
  return answers
}

/**
 * Keeps the rows of a paged list. Call it in setup; the first page is loaded right after that. `load` gives the rows of
 * a page or rejects. An answer is dropped if a newer load has begun meanwhile.
 */
export function usePagedRows<Row>(
  load: (page: Page) => Promise<PageAnswer<Row>>,
  { size = 10, key, auto = true, renewRows }: PagingOptions<Row> = {},
): PagedRows<Row> {
  const owner = useOwner({ leave, enter, hasFailed: () => list.status === 'failed' })
  let newest = 0
  let pages = 0
  /**
   * The highest page that was loaded since the list began at page 1. It may have been an empty one that marks the end.
   */
  let farthest = 0
  let latestPage: readonly Row[] = []
  /**
   * The ids that have come since the latest new row. If rows have moved to the top, many pages of known rows may come
   * before the next new one. They all have different ids, unlike a page that is sent again and again.
   */
  const passed = new Set<unknown>()
  let barrenPages = 0
  /**
   * The number of rows that were removed or changed since the last page came. The server may have dropped as many,
   * since a changed row may no longer pass the filter. Its later rows have then moved up.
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
    reload: () => void loadAnew(rowsNeeded),
    renew() {
      const areOwn = list.rows.length > 0 && !list.outdated && owner.isPresent()
      if (renewRows && areOwn) return renewInPlace(renewRows)
      // Includes the page that was loaded ahead. Else the list would become shorter and load that page again.
      return loadAnew(() => rowsNeeded() + size, true)
    },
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
      if (list.status === 'loading') askOnceMore() // the answer under way may lack the change
    },
    update(change: (rows: readonly Row[]) => readonly Row[]) {
      const gone = replaceRows(change(list.rows))
      // The answer under way may lack the change, or its page may begin a row too late.
      if (list.status === 'loading') askOnceMore()
      else if (list.status === 'loadingMore' && gone) void loadNext()
    },
  })

  /**
   * Gives a row's key. An odd row may have none: a missing id is read as 0 or an empty text. The list must not fail
   * then.
   */
  function idOf(row: Row): unknown {
    try {
      return (typeof key === 'function' ? key(row) : key !== undefined && row[key]) || undefined
    } catch {
      return undefined
    }
  }

  /** The rows down to where the user reads, and one more for a new row above. */
  const rowsNeeded = (): number => (list.outdated ? 1 : list.rowsInView + 1)

  const askOnceMore = (): void => void (list.isQuiet ? list.renew() : list.reload())

  /**
   * Loads again from page 1 until there are `needed` rows. `needed` is called after each answer, since the user may
   * scroll further down meanwhile.
   */
  async function loadAnew(needed: () => number, isQuiet = false): Promise<void> {
    if (!owner.isPresent()) forget()
    const mine = ++newest
    // A quiet load asks for no page that was not there before. A page that was loaded twice has brought other rows the
    // second time.
    const lastPage = isQuiet ? Math.max(farthest, Math.ceil(list.rows.length / size)) : Infinity
    Object.assign(list, { status: 'loading', failure: undefined, isQuiet })
    latestPage = []
    try {
      let rows: readonly Row[] = []
      let num = 0
      let more = true
      let isDone = false
      let lastAsked = 1 // the first page is asked for alone, so that a broken connection is reported once
      while (!isDone) {
        for (const page of askTogether(ask, num + 1, lastAsked)) {
          const answer = await page
          if (mine !== newest) return
          const before = rows.length
          rows = withPage(rows, answer.rows)
          more = answer.more
          num++
          isDone = !more || num >= lastPage || rows.length === before || rows.length >= needed()
          // A known row means that others were added meanwhile. The later pages may be from before that and begin too late.
          const hasMoved = rows.length < before + answer.rows.length
          if (isDone || hasMoved) break
        }
        lastAsked = Math.ceil(Math.min(needed(), list.rows.length) / size) // the pages of rows that are shown already
      }
      touched = barrenPages = farthest = 0
      Object.assign(list, { outdated: false, isCurrent: true, answeredAt: Date.now() })
      show(withUnchanged(rows), num, more)
    } catch (error) {
      if (mine === newest) fail('failed', error)
    }
  }

  /** Loads the shown rows again, and leaves each in its place. */
  async function renewInPlace(presentStateOf: NonNullable<typeof renewRows>): Promise<void> {
    const mine = ++newest
    const areAll = list.status === 'finished'
    Object.assign(list, { status: 'loading', failure: undefined, isQuiet: true })
    try {
      const rows = await presentStateOf(list.rows, areAll)
      if (!owner.isPresent()) enter() // this starts a newer load
      if (mine !== newest) return
      const before = list.rows.length
      const hasEnd = areAll && rows.length <= before // else more new rows may follow
      replaceRows(rows)
      // The list now has as many of the server's first rows as before, whatever pages they are on now.
      pages = Math.floor(before / size)
      touched = 0
      passed.clear()
      Object.assign(list, { isCurrent: true, answeredAt: Date.now(), status: hasEnd ? 'finished' : 'ready' })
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
      if (num <= pages) passed.clear()
      const rows = withPage(list.rows, answer.rows)
      touched = 0
      show(rows, num, answer.more && barrenPages < mostBarrenPages)
    } catch (error) {
      if (mine === newest) fail('failedMore', error)
    }
  }

  async function ask(num: number): Promise<{ rows: readonly Row[]; more: boolean }> {
    const answer = await load({ num, size })
    if (!owner.isPresent()) enter() // this starts a newer load
    if (!answer) return { rows: [], more: false } // some servers send null for an empty page
    if ('rows' in answer) return answer
    const leastOfFull = key === undefined ? size : Math.ceil(size * (1 - mostOddRows))
    return { rows: answer, more: answer.length >= leastOfFull }
  }

  function withPage(shown: readonly Row[], page: readonly Row[]): readonly Row[] {
    // Some servers send the last page again. Without ids, this shows only if the whole page is equal to the one before.
    const all = isSame(page, latestPage) ? shown : withNew(shown, page)
    latestPage = page
    if (all.length > shown.length) passed.clear()
    const before = passed.size
    for (const row of page) passed.add(idOf(row))
    barrenPages = passed.size > before ? 0 : barrenPages + 1
    return all
  }

  function withNew(shown: readonly Row[], rows: readonly Row[]): readonly Row[] {
    const known = new Set(key === undefined ? [] : shown.map(idOf))
    const isNew = (row: Row): boolean => {
      const id = idOf(row)
      return id === undefined || (!known.has(id) && !!known.add(id))
    }
    return [...shown, ...rows.filter(isNew).map(observed)]
  }

  /** Gives the number of rows that were removed or changed. */
  function replaceRows(rows: readonly Row[]): number {
    const before = list.rows
    list.rows = withUnchanged(rows.map(observed))
    const stay = new Set(list.rows)
    const gone = before.filter((row) => !stay.has(row)).length
    touched += gone
    return gone
  }

  /** Keeps the objects of unchanged rows, so that these are not drawn again. */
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
  useSeenAgain(list)
  onScopeDispose(() => newest++)
  return list
}

/** Makes a row reactive, so that a screen can change its fields. */
const observed = <Row>(row: Row): Row => (typeof row === 'object' && row !== null ? (reactive(row) as Row) : row)
