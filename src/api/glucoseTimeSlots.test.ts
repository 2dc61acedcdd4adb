/*
 * Checks that moving a period's start also sets the end of the one before, and that a time finds
 * its period from own or usual starts.
 */
import { expect, it } from 'vitest'
import { glucosePeriods } from './glucoseRules'
import { moveSlotStart, periodAt } from './glucoseTimeSlots'
import type { GlucoseTimeSlots } from './glucoseTimeSlots'

/**
 * With 12:00 in all fields, a change to a wrong one fails the comparison.
 */
const slots = Object.fromEntries(
  glucosePeriods.flatMap(({ slotKey: start }) => [
    [start, '12:00'],
    [`${start}End`, '12:00'],
  ]),
) as GlucoseTimeSlots

// Midnight wraps round: (0 + 1439) % 1440 is 1439 minutes, so 23:59.
it.each([
  ['dawnBefore', '03:30', 'sleepBeforeEnd', '03:29'],
  ['breakfastBefore', '00:00', 'dawnBeforeEnd', '23:59'],
  ['sleepBefore', '22:00', 'dinnerAfterEnd', '21:59'],
] as const)('moves the start of %s to %s and %s to %s, and no other', (start, time, end, before) => {
  expect(moveSlotStart(slots, start, time)).toEqual({ ...slots, [start]: time, [end]: before })
})

// In the last row 睡前 starts after midnight, so sorted by start it precedes 凌晨, and 00:30 lies
// between 00:10 and 03:00.
it.each([
  ['2024-03-05 18:00:00', null, '晚餐前'],
  ['2024-03-05 03:59:00', null, '睡前'],
  ['2024-03-05 04:00:00', null, '凌晨'],
  ['2024-03-05 18:00:00', { dinnerAfter: '17:30', sleepBefore: '' }, '晚餐后'],
  ['2024-03-05 18:00:00', { breakfastBefore: '6:00', dinnerBefore: '18:00:00', dinnerAfter: null }, '晚餐前'],
  ['2024-03-05 00:30:00', { sleepBefore: '00:10', dawnBefore: '03:00' }, '睡前'],
] as const)('%s lies, with %o, in the period %s', (time, slots, period) => {
  expect(periodAt(time, slots as Partial<GlucoseTimeSlots> | null)).toBe(period)
})
