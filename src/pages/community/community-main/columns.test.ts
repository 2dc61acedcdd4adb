/*
 * Checks how cards are dealt to columns and which of them the next frame draws, with plain numbers
 * and no screen.
 */
import { expect, it } from 'vitest'
import { drawNext, type Part, placeInColumns } from './columns'

// In the first row the ends grow from 3 and 0 to 3 and 1, then 3 and 2, so the last card still
// goes to column 1. In the third, both placed cards stand in column 1, and the new one goes to the
// empty column 0.
it.each([
  ['each below the shorter column', [3, 1, 1, 2], [], [0, 1, 1, 1]],
  ['those that stand there stay', [3, 1, 1, 1], [1, 0], [1, 0, 0, 0]],
  ['where one was taken out, the later ones stay, too', [1, 1, 5], [1, 1], [1, 1, 0]],
])('%s', (_, heights, placed, columns) => {
  expect(placeInColumns(heights, placed)).toEqual(columns)
})

const part = (start: number, end: number): Part => ({ start, end })

// The parts are, in order, what is drawn, in view and wanted, and then what is expected.
it.each([
  ['a jump draws what is in view at once', part(0, 9), part(40, 43), part(36, 47), part(40, 43)],
  ['then one card more', part(40, 43), part(40, 43), part(36, 47), part(40, 44)],
  ['also above the view', part(40, 47), part(40, 43), part(36, 47), part(39, 47)],
  ['what came into view faster than that is there', part(36, 44), part(42, 46), part(38, 50), part(38, 46)],
  ['what is far away goes', part(36, 47), part(42, 45), part(38, 47), part(38, 47)],
  ['nothing more to do', part(36, 47), part(40, 43), part(36, 47), part(36, 47)],
])('%s', (_, drawn, seen, wanted, next) => {
  expect(drawNext([{ drawn, seen, wanted }])).toEqual([next])
})

it('draws ahead in one column at a time', () => {
  const wanted = part(0, 9)
  const column = (end: number) => ({ drawn: part(0, end), seen: part(0, 3), wanted })
  // The columns lack 9 - 5 = 4 and 9 - 4 = 5 cards, so only the second grows.
  expect(drawNext([column(5), column(4)])).toEqual([part(0, 5), part(0, 5)])
})
