/*
 * Checks in which column each card lands, with a plain reactive object in place of a real list.
 * Each row is a number that serves as its key and its guessed height, so the expected columns can
 * be added up by hand.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it } from 'vitest'
import { h, nextTick, shallowReactive, useTemplateRef } from 'vue'
import type { PagedRows } from '@/components/common/list/usePagedRows'
import { useColumns } from './useColumns'

enableAutoUnmount(afterEach)

it('lays the cards out anew for who asks for it, and leaves each in its column where the user has only come back', async () => {
  const list = shallowReactive({ rows: [5, 1, 2, 3], answeredAt: 1, isQuiet: false, keyOf: (row: number) => row })
  let columns!: ReturnType<typeof useColumns<number>>
  mount({
    setup() {
      columns = useColumns(list as unknown as PagedRows<number>, useTemplateRef('root'), (row) => row)
      return () => h('div', { ref: 'root' })
    },
  })
  const shown = () => columns.value.map(({ cards }) => cards.map(({ row }) => row))
  const answer = (isQuiet: boolean, ...rows: number[]) => {
    Object.assign(list, { answeredAt: list.answeredAt + 1, isQuiet, rows })
    return nextTick()
  }
  // 5 goes left; 1, 2 and 3 go right, where the sum stays below 5 until the last is placed.
  expect(shown()).toEqual([[5], [1, 2, 3]])
  await answer(true, 4, 5, 1, 2, 3)
  expect(shown()).toEqual([
    [4, 5],
    [1, 2, 3],
  ])
  // An answer with the same rows moves nothing, but its time must be noted, or the next page would
  // pass for a reload.
  Object.assign(list, { answeredAt: 9, isQuiet: true })
  await nextTick()
  Object.assign(list, { isQuiet: false, rows: [...list.rows, 6] }) // the next page, after a quiet reload
  await nextTick()
  expect(shown()).toEqual([
    [4, 5],
    [1, 2, 3, 6],
  ])
  await answer(false, 4, 5, 1, 2, 3, 6)
  // Laid out afresh: 4 left, 5 right, 1 left, 2 left on a tie at 5, 3 right, 6 left as 7 is less
  // than 8.
  expect(shown()).toEqual([
    [4, 1, 2, 6],
    [5, 3],
  ])
})
