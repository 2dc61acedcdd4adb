/*
 * Checks the letters beside a list, using a small reactive object in place of a real paged list.
 * The test moves `firstInView` by hand and reads which letter is current, then clicks a letter and
 * looks at the row asked for.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, shallowReactive } from 'vue'
import LetterList from './LetterList.vue'
import type { PagedRows } from './usePagedRows'

it('keeps the letter of the uppermost row in sight and leads to the first row of each', async () => {
  const showRow = vi.fn()
  const list = shallowReactive({ rows: [...'AABCC'], firstInView: 0, showRow })
  const screen = mount(() =>
    h(
      LetterList<string>,
      { list: list as unknown as PagedRows<string>, letterOf: (row: string) => row },
      {
        default: ({ startsLetter }: { startsLetter(index: number): boolean }) =>
          list.rows.map((_, at) => String(startsLetter(at))),
      },
    ),
  )
  const current = () => [screen.get('.letter-list__current').text(), screen.get('[aria-current=true]').text()]
  expect(current()).toEqual(['A', 'A'])
  // Of A, A, B, C, C the rows 0, 2 and 3 start a letter, which gives true, false, true, true,
  // false.
  expect(screen.text()).toContain('truefalsetruetruefalse')
  list.firstInView = 4
  await nextTick()
  expect(current()).toEqual(['C', 'C'])
  await screen.get('[data-letter=B]').trigger('click')
  // B first stands at index 2.
  expect(showRow.mock.calls).toEqual([[2]])
})
