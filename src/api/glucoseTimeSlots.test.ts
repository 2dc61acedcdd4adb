import { expect, it } from 'vitest'
import { glucosePeriods } from './glucoseRules'
import { moveSlotStart } from './glucoseTimeSlots'
import type { GlucoseTimeSlots } from './glucoseTimeSlots'

const slots = Object.fromEntries(
  glucosePeriods.flatMap(({ slotKey: start }) => [
    [start, '12:00'],
    [`${start}End`, '12:00'],
  ]),
) as GlucoseTimeSlots

it.each([
  ['dawnBefore', '03:30', 'sleepBeforeEnd', '03:29'],
  ['breakfastBefore', '00:00', 'dawnBeforeEnd', '23:59'],
  ['sleepBefore', '22:00', 'dinnerAfterEnd', '21:59'],
] as const)('moves the start of %s to %s and %s to %s, and no other', (start, time, end, before) => {
  expect(moveSlotStart(slots, start, time)).toEqual({ ...slots, [start]: time, [end]: before })
})
