import { expect, it } from 'vitest'
import { refreshSort } from './functionTiles'

/** What stands in each row once the strip has filled its columns of two. */
function rowsOf(count: number): string[] {
  const sorted = refreshSort(Array.from({ length: count }, (_, index) => index + 1))
  if (count <= 5) return [sorted.join(' ')]
  return [0, 1].map((row) => sorted.filter((_, place) => place % 2 === row).join(' '))
}

it.each([
  [5, ['1 2 3 4 5']],
  [6, ['1 2 3', '4 5 6']],
  [7, ['1 2 3 4', '5 6 7']],
  [11, ['1 2 3 4 5 6', '7 8 9 10 11']],
])('%i tiles stand in their order', (count, rows) => {
  expect(rowsOf(count)).toEqual(rows)
})
