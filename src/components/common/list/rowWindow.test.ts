/*
 * Checks which rows lie within a strip of a list. The five heights put the edges at 0, 100, 150,
 * 350, 400 and 500.
 */
import { expect, it } from 'vitest'
import { rowsBetween } from './rowWindow'

const heights = [100, 50, 200, 50, 100]

it.each([
  ['the beginning', 0, 120, { start: 0, end: 2, before: 0, after: 350 }],
  ['a strip that touches two edges', 100, 350, { start: 1, end: 3, before: 100, after: 150 }],
  ['the middle of a high row', 200, 210, { start: 2, end: 3, before: 150, after: 150 }],
  ['a strip that begins above the list', -300, 10, { start: 0, end: 1, before: 0, after: 400 }],
  ['a strip above the list', -300, -100, { start: 0, end: 0, before: 0, after: 500 }],
  ['a strip below the list', 600, 900, { start: 5, end: 5, before: 500, after: 0 }],
])('finds the rows of %s', (_, top, bottom, found) => {
  expect(rowsBetween(heights, top, bottom)).toEqual(found)
})
