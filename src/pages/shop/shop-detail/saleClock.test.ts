import { expect, it } from 'vitest'
import { saleMoment } from './saleClock'

const sale = { StartDate: '2024-03-05T10:00:00', EndDate: '2024-03-05 12:00:00' }

it.each([
  ['2024-03-03T08:00:00', 'before', 50 * 3_600_000],
  ['2024-03-05T09:59:59.900', 'before', 100],
  ['2024-03-05T10:00:00', 'running', 2 * 3_600_000],
  ['2024-03-05T11:59:59.500', 'running', 500],
  ['2024-03-05T12:00:00', 'finished', 0],
  ['2024-04-01T00:00:00', 'finished', 0],
] as const)('at %s the sale is %s', (now, phase, leftMs) => {
  expect(saleMoment(sale, new Date(`${now}+08:00`).getTime())).toEqual({ phase, leftMs })
})

it('does not begin without a start that can be read', () => {
  expect(saleMoment({ ...sale, StartDate: '' })).toEqual({ phase: 'before', leftMs: 0 })
})
