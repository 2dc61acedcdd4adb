/*
 * Checks on which side of its point a text lands, or that it is left out, for points above each
 * other.
 */
import { expect, it } from 'vitest'
import { textPlaces } from './textPlaces'

it.each([
  ['far apart', [9, 6, 1], ['above', 'above', 'above']],
  ['two close ones', [5, 4.5], ['above', 'below']],
  ['two of the same height', [5, 5], ['above', 'below']],
  ['three close ones, the middle of which has no room', [5, 4.6, 4.2], ['above', undefined, 'below']],
  ['close ones at the ground, below which the categories stand', [1, 0], ['above', undefined]],
  ['one that would run into the sign of a higher one', [6, 3, 2], ['above', 'above', 'below']],
])('places the texts of %s', (_, heights, places) => {
  // With 6, 3 and 2, the lower two are 1 apart, less than 1.9, so the last text goes below, from
  // 0.4 to 1.15.
  expect(textPlaces(heights)).toEqual(places)
})
