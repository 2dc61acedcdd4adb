/*
 * Drives `usePagedRows` by hand. Each request of a list waits in `asked` until the test answers or
 * fails it, so answers can come late, in another order or not at all. The tests then compare the
 * rows, the status and the page numbers asked for, through paging, reloads, local changes and a
 * change of user. Some tests cut their answers from a `stored` array that plays the server.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { createLocalServers } from '../../../../server/core/localServers'
import type { SampleAccountName } from '../../../../server/world/sampleAccounts'
import { events } from '@/common/events'
import { loginOut } from '@/common/loginUtil'
import { setToken } from '@/common/storage'
import { pause } from '@/platform/pause'
import { type Page, type PageAnswer, type PagedRows, type PagingOptions, usePagedRows } from './usePagedRows'

/**
 * Both fields are optional, so that rows without an id can be tried too.
 */
interface Row {
  id?: number
  state?: string
}

/** The requests that wait for their answer, the oldest first. */
let asked: { page: Page; answer(rows: PageAnswer<Row>): Promise<unknown>; fail(): Promise<unknown> }[]

const rows = (...ids: (number | undefined)[]): Row[] => ids.map((id) => ({ id }))
/**
 * Both ends are included: `span(4, 6)` gives the ids 4, 5 and 6.
 */
const span = (first: number, last: number): Row[] =>
  rows(...Array.from({ length: last - first + 1 }, (_, index) => first + index))
const ids = (list: PagedRows<Row>) => list.rows.map(({ id }) => id)

/**
 * Mounts a component that draws nothing, since the list needs a `setup` to live in. Pages have
 * three rows and the key is `id` unless the options say otherwise.
 */
function listOf(options: PagingOptions<Row> = {}): PagedRows<Row> {
  let list!: PagedRows<Row>
  mount({
    setup() {
      list = usePagedRows<Row>(
        (page) =>
          new Promise((resolve, reject) => {
            // An answered request stays in the array, so an index is the place in the order of
            // asking and the length counts all requests.
            asked.push({
              page,
              // The promises are flushed after the answer, so whoever awaits this sees the list
              // with the answer already worked in.
              answer: (answer) => (resolve(answer), flushPromises()),
              fail: () => (reject('网络连接不稳定'), flushPromises()),
            })
          }),
        { size: 3, key: 'id', ...options },
      )
      return () => null
    },
  })
  return list
}

enableAutoUnmount(afterEach)
beforeEach(() => {
  asked = []
})

it('asks for page after page until one comes back short', async () => {
  const list = listOf()
  expect(list.status).toBe('loading')
  await asked[0]?.answer(span(1, 3))
  list.next()
  // A second call while the page is still under way must not send another request.
  list.next()
  await asked[1]?.answer(span(4, 5))
  // The page of two rows was short, so this call must ask for nothing.
  list.next()
  expect(asked.map(({ page }) => page)).toEqual([
    { num: 1, size: 3 },
    { num: 2, size: 3 },
  ])
  expect(ids(list)).toEqual([1, 2, 3, 4, 5])
  expect(list.status).toBe('finished')
})

it('goes on after a page of which an odd row was dropped', async () => {
  const list = listOf({ size: 10 })
  // Nine rows of ten are not yet taken for the end. The second page with only two rows is.
  await asked[0]?.answer(span(1, 9))
  list.next()
  await asked[1]?.answer(span(11, 12))
  expect([ids(list).at(-1), list.status]).toEqual([12, 'finished'])
})

it('believes a server that says itself whether more follow', async () => {
  const list = listOf()
  // Two rows of three would look like the end, but `more` outweighs the count.
  await asked[0]?.answer({ rows: span(1, 2), more: true })
  expect(list.status).toBe('ready')
})

it('passes pages of which nothing could be read, however often it was loaded before', async () => {
  const list = listOf()
  const answer = (rows: Row[]) => asked.at(-1)?.answer({ rows, more: true })
  await answer([])
  // Repeated empty answers to reloads must not count as a server that has nothing new, or the list
  // would end before rows 7 to 9.
  for (let times = 0; times < 3; times++) {
    list.reload()
    await answer([])
  }
  list.next()
  await answer([])
  list.next()
  await answer(span(7, 9))
  expect(ids(list)).toEqual([7, 8, 9])
})

it('keeps the rows until a reload is answered, and after one that fails', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.restart()
  expect([ids(list), list.outdated]).toEqual([[1, 2, 3], true])
  await asked[1]?.fail()
  // The old rows stay after the failure, and `outdated` stays true until a reload has succeeded.
  expect([ids(list), list.status, list.outdated]).toEqual([[1, 2, 3], 'failed', true])
  list.retry()
  await asked[2]?.answer(rows(9))
  expect([ids(list), list.status, list.outdated]).toEqual([[9], 'finished', false])
})

it('asks again for the page that has failed', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.next()
  await asked[1]?.fail()
  // `failedMore` stands for a failed further page, while a failed reload gives `failed`. The retry
  // then repeats page 2 rather than starting from the top.
  expect([ids(list), list.status]).toEqual([[1, 2, 3], 'failedMore'])
  list.retry()
  expect(asked[2]?.page.num).toBe(2)
})

it('drops answers that a newer load has overtaken, whatever their order', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.next()
  list.restart()
  list.restart()
  // Request 3 is the latest restart and is answered first. The older restart and the older second
  // page come after it and must change nothing.
  await asked[3]?.answer(rows(30))
  await asked[2]?.answer(rows(20))
  await asked[1]?.answer(span(4, 6))
  expect([ids(list), list.status]).toEqual([[30], 'finished'])
})

it('shows a row once that the server sends again, and every row without an id', async () => {
  const list = listOf()
  await asked[0]?.answer(rows(1, undefined, undefined, 0))
  list.next()
  await asked[1]?.answer(rows(1, 4, undefined, 0))
  // Row 1 is dropped when it comes again. An id of 0 is treated like a missing one, so both rows
  // with 0 are shown.
  expect(ids(list)).toEqual([1, undefined, undefined, 0, 4, undefined, 0])
})

it('misses no row after some were taken out', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.next()
  await asked[1]?.answer(span(4, 6))
  list.update((all) => all.filter(({ id }) => id !== 2))
  list.next()
  // Five rows are left, which fill one page of three and part of the second. Row 7 has moved up to
  // page 2 on the server, so asking for page 3 would skip it.
  expect(asked[2]?.page.num).toBe(2)
  await asked[2]?.answer(span(5, 7)) // the server's second page by now
  list.next()
  expect(asked[3]?.page.num).toBe(3)
  expect(ids(list)).toEqual([1, 3, 4, 5, 6, 7])
})

it('misses no row when one is taken out while a page is under way', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.next()
  list.update((all) => all.filter(({ id }) => id !== 1))
  await asked[1]?.answer(span(5, 7)) // the server's second page without the row
  // With row 1 gone, row 4 has moved up to the first page, and the answer 5 to 7 would leave a
  // gap. So page 1 is asked for again, then page 2.
  await asked[2]?.answer(span(2, 4))
  list.next()
  await asked[3]?.answer(span(5, 7))
  expect(asked.map(({ page }) => page.num)).toEqual([1, 2, 1, 2])
  expect(ids(list)).toEqual([2, 3, 4, 5, 6, 7])
})

it('reloads down to where the user reads and shows all of it at once', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.next()
  await asked[1]?.answer(span(4, 6))
  // Five rows in view need two pages of three, so the reload has to fetch both.
  list.rowsInView = 5
  list.reload()
  await asked[2]?.answer(span(0, 2))
  // The first of the two pages has come, but the old rows stay until the second is there too.
  expect(ids(list)).toEqual([1, 2, 3, 4, 5, 6])
  await asked[3]?.answer(span(3, 5))
  expect([ids(list), list.status]).toEqual([[0, 1, 2, 3, 4, 5], 'ready'])
})

it('loads again as many rows as were read, however few the server has put on a page', async () => {
  const list = listOf({ size: 10 })
  for (const page of [0, 1, 2, 3]) {
    await asked[page]?.answer({ rows: span(page * 3 + 1, page * 3 + 3), more: true })
    list.next()
  }
  // The server sends three rows a page though ten were asked for, so eight rows in view need three
  // pages, not one.
  list.rowsInView = 8
  list.reload()
  // The loop above has made five requests, the last of them unanswered, so the reload begins at
  // index 5. Three pages bring the total to eight.
  for (const page of [0, 1, 2]) await asked[page + 5]?.answer({ rows: span(page * 3 + 1, page * 3 + 3), more: true })
  expect([ids(list), asked.length]).toEqual([ids({ ...list, rows: span(1, 9) }), 8])
})

it('asks anew when rows change during a reload, since its answer may be older than the change', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 2))
  list.reload()
  list.update((all) => all.filter(({ id }) => id !== 1))
  await asked[1]?.answer(span(1, 2))
  // The answer still holds the deleted row 1. It is not shown, and the status tells that a new
  // request is under way.
  expect([ids(list), list.status]).toEqual([[2], 'loading'])
})

/**
 * Tells the list of a change on the server, in the way that the case describes. The number in each
 * case is how many rows vanish at a time.
 */
type Tell = (list: PagedRows<Row>, isGone: (row: Row) => boolean) => void
it.each<[string, number, Tell]>([
  ['deleted here', 3, (list, isGone) => list.update((all) => all.filter((row) => !isGone(row)))],
  // A reading whose period was corrected may not be a high one any more.
  [
    'edited out of the filter',
    3,
    (list, isGone) => list.update((all) => all.map((row) => (isGone(row) ? { ...row, state: '正常' } : row))),
  ],
  ['deleted elsewhere, which the list is told', 1, (list) => list.outdate()],
])('skips none of 1,200 rows while others are %s', async (_, count, tell) => {
  let stored = span(1, 1_200)
  const list = listOf({ size: 100 })
  for (let page = 0; list.status !== 'finished'; page++) {
    const { num, size } = asked[page]?.page ?? expect.fail('no page was asked for')
    await asked[page]?.answer(stored.slice((num - 1) * size, num * size))
    // After the pages at index 1, 4, 7 and so on, the last rows shown leave the server, and all
    // rows behind them move up.
    if (page % 3 === 1) {
      const gone = ids(list).slice(-count)
      const isGone = ({ id }: Row) => gone.includes(id)
      stored = stored.filter((row) => !isGone(row))
      tell(list, isGone)
    }
    list.next()
  }
  const shown = new Set(ids(list))
  // Only rows still on the server must be shown. Rows that have left it may remain in the list.
  expect(stored.filter(({ id }) => !shown.has(id))).toEqual([])
  // The rows fill twelve pages of 100, so this leaves some room for pages asked for twice but not
  // for starting over after each change.
  expect(asked.length).toBeLessThan(20)
})

it('ends where the server does, also after every row that stood there was renewed', async () => {
  const stored = span(1, 24)
  const list = listOf()
  const answer = () => {
    const { page, answer } = asked.at(-1) ?? expect.fail('no page was asked for')
    return answer(stored.slice((page.num - 1) * page.size, page.num * page.size))
  }
  await answer()
  while (list.rows.length < 15) {
    list.next()
    await answer()
  }
  // The rows are new objects with the same ids. Fifteen of them still fill five pages, so page 6
  // comes next.
  list.update((all) => all.map((row) => ({ ...row })))
  list.next()
  expect(asked.at(-1)?.page.num).toBe(6)
  await answer()
  list.update((all) => all.map((row) => ({ ...row, state: '已读' })))
  // The limit of 20 lets the test fail instead of running for ever if the list does not end.
  for (let page = 0; list.status === 'ready' && page < 20; page++) {
    list.next()
    await answer()
  }
  expect(ids(list)).toEqual(ids({ ...list, rows: stored }))
})

it('goes on past pages of known rows while others move to the top', async () => {
  let stored = span(1, 300)
  const list = listOf({ size: 10 })
  for (let page = 0; list.status !== 'finished'; page++) {
    const { num, size } = asked[page]?.page ?? expect.fail('no page was asked for')
    await asked[page]?.answer(stored.slice((num - 1) * size, num * size))
    // Rows 1 to 100 are loaded by now, and they move to pages 11 to 20. The list thus gets ten
    // full pages without a new row and must still go on to find 101 to 200.
    if (num === 10) stored = [...span(201, 300), ...span(1, 200)]
    list.next()
  }
  expect(ids(list)).toEqual(ids({ ...list, rows: span(1, 200) })) // the next reload brings the others
})

it('goes on right behind the renewed rows, though others above them have come and left', async () => {
  const list = listOf({ renewRows: (rows) => Promise.resolve(rows) })
  // The third answer repeats rows 4 to 6, as if rows had been added above them. Four answers
  // therefore bring only nine different rows.
  for (const [index, page] of [span(1, 3), span(4, 6), span(4, 6), span(7, 9)].entries()) {
    await asked[index]?.answer(page)
    if (index < 3) list.next()
  }
  await list.renew()
  list.next()
  // Nine renewed rows fill three pages, so the next is page 4, however many requests it took to
  // get them.
  expect(asked.at(-1)?.page.num).toBe(4)
})

it('keeps its length when it is renewed, also after the same page has brought other rows', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  list.update((rows) => rows.slice(1))
  list.next()
  // With row 1 taken out, page 1 is asked for again. It adds 8 and 9 to rows 2 and 3, so the list
  // now has four rows.
  await asked[1]?.answer(rows(8, 9, 2))
  list.rowsInView = list.rows.length
  void list.renew()
  await asked[2]?.answer(rows(8, 9, 2))
  // The renewal gets three rows from page 1, fewer than the four in view, and so it must go on to
  // page 2.
  expect(asked.map(({ page }) => page.num)).toEqual([1, 1, 1, 2])
})

it('stays at its end when it is renewed, also where only an empty page has told that nothing follows', async () => {
  const list = listOf()
  for (const [index, page] of [span(1, 3), span(4, 6), []].entries()) {
    await asked[index]?.answer(page)
    list.next()
  }
  list.rowsInView = 6
  void list.renew()
  for (const [index, page] of [span(1, 3), span(4, 6), []].entries()) await asked[index + 3]?.answer(page)
  // Two full pages alone would leave the status at `ready`. It is `finished` only because the
  // empty third page was asked for again.
  expect([ids(list), list.status]).toEqual([[1, 2, 3, 4, 5, 6], 'finished'])
})

it('keeps what the user scrolls to while the rows above come anew', async () => {
  const list = listOf()
  await asked[0]?.answer(span(1, 3))
  for (const page of [1, 2, 3]) {
    list.next()
    await asked[page]?.answer(span(page * 3 + 1, page * 3 + 3))
  }
  void list.renew()
  await asked[4]?.answer(span(1, 3))
  // The user moves down after the renewal has begun with its first page.
  list.rowsInView = 8
  await asked[5]?.answer(span(4, 6))
  await asked[6]?.answer(span(7, 9))
  await asked[7]?.answer(span(10, 12))
  // Four requests built the list and four more renew it, and it keeps its twelve rows.
  expect([ids(list).length, list.status, asked.length]).toEqual([12, 'ready', 8])
})

it('asks for several pages at a time when a long list comes anew, and ends where the server does now', async () => {
  const list = listOf()
  for (let page = 0; page < 9; page++) {
    await asked[page]?.answer(span(page * 3 + 1, page * 3 + 3))
    list.next()
  }
  list.rowsInView = 27
  // Drops the earlier requests, among them the unanswered one for page 10, so that the indices
  // count from the renewal.
  asked = []
  void list.renew()
  const pages = () => asked.map(({ page }) => page.num)
  expect(pages()).toEqual([1]) // only one request, so that a broken connection is reported once
  await asked[0]?.answer(rows(30, 1, 2))
  // After the first answer, pages 2 to 7 are asked for together.
  expect(pages()).toEqual([1, 2, 3, 4, 5, 6, 7])
  await asked[6]?.fail() // some servers refuse a page after the last
  for (const [index, page] of [span(3, 5), span(6, 8), rows(9)].entries()) await asked[index + 1]?.answer(page)
  // Page 4 comes back with one row and so marks the end. The failure of page 7 no longer matters,
  // and pages 5 and 6 need no answer.
  expect([ids(list), list.status, asked.length]).toEqual([[30, ...span(1, 9).map(({ id }) => id)], 'finished', 7])
})

it('misses no row when one is added between the answers to pages that were asked for together', async () => {
  const list = listOf()
  for (const [index, page] of [span(1, 3), span(4, 6), span(7, 9), rows(10)].entries()) {
    await asked[index]?.answer(page)
    list.next()
  }
  list.rowsInView = 10
  asked = []
  list.reload()
  await asked[0]?.answer(span(1, 3))
  await asked[2]?.answer(span(7, 9))
  await asked[1]?.answer(span(3, 5)) // there is a new row at the top now
  // Page 3 was answered before the new row came and begins with 7, while page 2 now ends with 5.
  // Row 6 would be lost, so page 3 has to be asked for again, and `findLast` picks the newer
  // request.
  await asked.findLast(({ page }) => page.num === 3)?.answer(span(6, 8))
  await asked.findLast(({ page }) => page.num === 4)?.answer(span(9, 10))
  expect(ids(list)).toEqual(span(1, 10).map(({ id }) => id))
})

it('loses only the odd row of a page', async () => {
  const list = listOf({ key: ({ id }) => (id as number).toFixed() })
  // The key function throws on null, and this must not keep rows 1 and 2 from being shown.
  await asked[0]?.answer([{ id: 1 }, null as unknown as Row, { id: 2 }])
  expect(list.rows).toEqual([{ id: 1 }, null, { id: 2 }])
})

describe('another user', () => {
  const { issueToken, world } = createLocalServers()
  // Sets the token first and then sends the event, so whoever listens already finds the new user.
  const logIn = (name: SampleAccountName) => {
    setToken(issueToken(world.users.sample(name)))
    events.emit('refreshIndexPage', {})
    return pause()
  }

  it('finds neither the rows of the one before nor an answer that comes late', async () => {
    await logIn('patient')
    const list = listOf()
    await asked[0]?.answer(span(1, 3))
    list.next()
    loginOut()
    // Logging out empties the list at once, without waiting for the request that is still open.
    expect([ids(list), list.status]).toEqual([[], 'failed'])
    await asked[1]?.answer(span(4, 6))
    await logIn('newUser')
    // Request 2 was sent by the list itself after the login, since the test has called neither
    // `restart` nor `retry`.
    await asked[2]?.answer(rows(9))
    expect([ids(list), list.status]).toEqual([[9], 'finished'])
  })

  it('does not get an answer that was asked for before the change', async () => {
    await logIn('patient')
    const list = listOf()
    // Only the token changes here, with no event. The list can notice it only when the answer
    // comes, and then it asks again for the new user.
    setToken(issueToken(world.users.sample('newUser')))
    await asked[0]?.answer(span(1, 3))
    expect(ids(list)).toEqual([])
    await asked[1]?.answer(rows(9))
    expect(ids(list)).toEqual([9])
  })
})

it.each([
  ['', span(1, 3)],
  [', also of rows without ids', [{ state: '未读' }, { state: '已读' }, { state: '未读' }]],
])('stops asking a server that sends the same page for ever%s', async (_, page) => {
  const list = listOf()
  await asked[0]?.answer(page)
  for (let tries = 1; list.status === 'ready' && tries < 20; tries++) {
    list.next()
    await asked[tries]?.answer(page)
  }
  // One request brings the page and three more bring nothing new, after which the list gives up.
  expect([list.rows, list.status, asked.length]).toEqual([page, 'finished', 4])
})

it('adds a row without an id once, however often the server sends its last page again', async () => {
  const list = listOf()
  const last = rows(2, undefined, 4) // 3 has moved up
  await asked[0]?.answer(span(1, 3))
  for (let page = 1; list.status !== 'finished' && page < 20; page++) {
    list.next()
    await asked[page]?.answer(last)
  }
  // The row without an id comes with each repeated page but is added only the first time.
  expect([ids(list), list.status]).toEqual([[1, 2, 3, undefined, 4], 'finished'])
})

it('shows a last page once that the server sends again, though its rows have no key', async () => {
  // The explicit undefined overrides the default key, so the equal ids in the first page do not
  // make its rows duplicates.
  const list = listOf({ key: undefined })
  await asked[0]?.answer(rows(1, 1, 1))
  for (let page = 1; list.status === 'ready' && page < 20; page++) {
    list.next()
    await asked[page]?.answer(span(1, 3))
  }
  expect([ids(list), list.status]).toEqual([[1, 1, 1, 1, 2, 3], 'finished'])
})

it('waits for the first restart when told so', async () => {
  const list = listOf({ auto: false })
  // With `auto` off, mounting sends no request and the status is `idle` rather than `loading`.
  expect([list.status, asked]).toEqual(['idle', []])
  list.restart()
  await asked[0]?.answer(rows(1))
  expect(ids(list)).toEqual([1])
})
