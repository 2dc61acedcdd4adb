/*
 * Checks what a reader sees of a paged list: its rows, the text at its end, the retries and where
 * the focus goes. Each test puts its server answers into `pages`, opens the list and may swap
 * `pages` before a reload. Pages hold two rows, so a page with fewer ends the list.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { useListEnds } from '../../../../testing/listEnds'
import RefreshList from './RefreshList.vue'
import { type PagedRows, usePagedRows } from './usePagedRows'

const scrollToEnd = useListEnds()
let pages: (number[] | Error)[]

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}))
enableAutoUnmount(afterEach)

/**
 * Mounts a list over `pages` and waits for the first answer. `face` settles whatever is under way
 * before it reads the text, while `screen.text()` shows the moment in between.
 */
async function open(props: object = {}) {
  let list!: PagedRows<number>
  const screen = mount(
    defineComponent({
      setup() {
        list = usePagedRows<number>(
          async ({ num }) => {
            // Page numbers start at 1, and a page beyond the array counts as empty. An Error in
            // the array makes that page fail.
            const page = pages[num - 1] ?? []
            if (page instanceof Error) throw page
            return page
          },
          { size: 2 },
        )
        return () => h(RefreshList<number>, { list, ...props }, { default: ({ row }: { row: number }) => `第${row}条` })
      },
    }),
  )
  const face = async () => {
    await flushPromises()
    // Without white space "-- END --" reads "--END--", which is why both spellings occur in these
    // tests.
    return screen.text().replace(/\s/g, '')
  }
  return { screen, list, face, first: await face() }
}

it('shows rows, fetches the next page near its end, and says where the list ends', async () => {
  pages = [[1, 2], [3]]
  const { first, face } = await open()
  // The first page is full, so more may follow and no end is shown yet.
  expect(first).toBe('第1条第2条')
  await scrollToEnd()
  expect(await face()).toBe('第1条第2条第3条--END--')
})

it('tells who waits at its end that more is coming, also while the rows above come anew', async () => {
  pages = [[1, 2], [3]]
  const { screen, list } = await open()
  expect(screen.text()).not.toContain('加载中')
  list.reload()
  await nextTick()
  expect(screen.text()).toContain('加载中')
})

it('offers a retry at its end when more rows follow and those above could not be loaded again', async () => {
  const all = [[1, 2], [3]]
  pages = all
  const { screen, list, face } = await open()
  pages = [new Error('offline')]
  list.reload()
  expect(await face()).toMatch(/第2条加载失败重试$/)
  pages = all
  // The retry at the end is the last button in the document order.
  await screen.findAll('button').at(-1)?.trigger('click')
  await scrollToEnd()
  expect(await face()).toBe('第1条第2条第3条--END--')
})

it('keeps its end, and so the place of whoever reads there, while the rows come anew or cannot', async () => {
  pages = [[1]]
  const { screen, list, face } = await open()
  pages = [new Error('offline')]
  list.reload()
  // One tick is too short for the reload to be answered, so this looks at the list while it is
  // still loading.
  await nextTick()
  expect(screen.text()).toContain('-- END --')
  expect(await face()).toContain('--END--')
})

// In the last case one row is fewer than the four that `noMoreSize` asks for, so the end text is
// left out.
it.each([
  ['an empty list', {}, [], '~空空如也~'],
  ['an empty list with a text of its own', { emptyText: '暂无数据' }, [], '暂无数据'],
  ['an empty list that only has its end', { emptyText: '', textNoMore: '暂无更多' }, [], '暂无更多'],
  ['a short list below the number that an end text needs', { noMoreSize: 4 }, [1], '第1条'],
])('shows %s', async (_, props, rows, text) => {
  pages = [rows]
  expect((await open(props)).first).toBe(text)
})

it('keeps the room of its end when more rows may follow, and so the place of whoever reads there', async () => {
  pages = [[1]]
  const { screen, list, face } = await open()
  // Now the first page is full, so the list may go on and its end text has to vanish, but the
  // element at its foot must stay.
  pages = [[0, 1]]
  list.reload()
  expect(await face()).not.toContain('END')
  expect(screen.find('.list-body__foot').exists()).toBe(true)
})

it('offers a retry when nothing could be loaded', async () => {
  pages = [new Error('offline')]
  const { screen, first, face } = await open()
  expect(first).toBe('加载失败重试')
  pages = [[1]]
  await screen.get('button').trigger('click')
  expect(await face()).toContain('第1条--END--')
})

it('keeps the rows of a reload that fails and says so', async () => {
  pages = [[1]]
  const { list, face } = await open({ pullDown: false })
  pages = [new Error('offline')]
  list.reload()
  expect(await face()).toContain('加载失败，以下为今天10:00的数据重试第1条')
})

it('hands the focus on when the row that has it is deleted', async () => {
  pages = [[1, 2], [3]]
  const { screen, list } = await open()
  // Row 3 is on the second page and has to be loaded before it can take the focus.
  await scrollToEnd()
  // An element can take the focus only while it is in the document.
  document.body.append(screen.element)
  // After row 2 the focus goes to the row that follows. Row 3 is then the last one, so the focus
  // goes back to row 1.
  for (const [deleted, next] of [
    [2, '第3条'],
    [3, '第1条'],
  ] as const) {
    const row = screen.findAll<HTMLElement>('.row-frame').find((frame) => frame.text() === `第${deleted}条`)
    row?.element.setAttribute('tabindex', '0')
    row?.element.focus()
    list.update((rows) => rows.filter((number) => number !== deleted))
    await flushPromises()
    expect(document.activeElement?.textContent).toBe(next)
  }
})
