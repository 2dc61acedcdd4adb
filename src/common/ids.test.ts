import { expect, it } from 'vitest'
import { bbsuserId, numeric, sameId, type UserId, userId } from './ids'

it.each([
  [105, 105, true],
  [105, '105', true],
  ['105', '1050', false],
  ['', '', false],
  [0, '0', false],
  ['null', null, false],
  [undefined, undefined, false],
])('%j and %j name the same: %s', (one, other, expected) => {
  expect(sameId(one as UserId, other as UserId)).toBe(expected)
})

it('keeps the ids of two spaces apart', () => {
  // @ts-expect-error a community user id is no user number
  const patient: UserId = bbsuserId(105)
  // @ts-expect-error nor does a bare number say what it is
  const unknown: UserId = 105
  // @ts-expect-error so they are never the same
  sameId(userId(105), bbsuserId(105))
  expect([patient, unknown, numeric(userId('105'))]).toEqual([105, 105, 105])
})
