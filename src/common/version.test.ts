/*
 * Checks the order of versions. A piece that is no number decides nothing, so 3.x.2 beats 3.9.1 by
 * its last piece.
 */
import { expect, it } from 'vitest'
import { compare } from './version'

it.each([
  ['3.5.4', '3.5.10', -1],
  ['3.10', '3.9', 1],
  ['3.5', '3.5.0', 0],
  ['3.5.1', '3.5', 1],
  ['3.5', '3.5.0.1', -1],
  ['3.5.x', '3.5.9', 0],
  ['3.x.2', '3.9.1', 1],
  ['3. 5 ', '3.5.', 0],
  [undefined, undefined, 0],
  [undefined, '0.1', -1],
] as const)('compares %s with %s: %i', (a, b, result) => {
  expect(compare(a, b)).toBe(result)
})
