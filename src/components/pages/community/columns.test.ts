/*
 * Checks the column index given to each card: heights 3, 1, 1 fill the columns to 3 and 2, so the
 * fourth goes to column 1.
 */
import { expect, it } from 'vitest'
import { placeInColumns } from './columns'

it.each([
  ['each below the shorter column', [3, 1, 1, 2], [], [0, 1, 1, 1]],
  ['those that stand there stay', [3, 1, 1, 1], [1, 0], [1, 0, 0, 0]],
  ['where one was taken out, the later ones stay, too', [1, 1, 5], [1, 1], [1, 1, 0]],
])('%s', (_, heights, placed, columns) => {
  expect(placeInColumns(heights, placed)).toEqual(columns)
})
