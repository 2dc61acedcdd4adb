import type { GlucoseTimeSlots } from '@/api/glucoseTimeSlots'
import { perOwner } from '../world/collections'
import type { Patient } from '../world/users'

/** When the measuring periods of a patient's day begin and end. */
export const timeSlotsOf = perOwner((_: Patient): GlucoseTimeSlots => ({
  dawnBefore: '00:00',
  dawnBeforeEnd: '04:59',
  breakfastBefore: '05:00',
  breakfastBeforeEnd: '07:59',
  breakfastAfter: '08:00',
  breakfastAfterEnd: '10:29',
  lunchBefore: '10:30',
  lunchBeforeEnd: '12:29',
  lunchAfter: '12:30',
  lunchAfterEnd: '16:29',
  dinnerBefore: '16:30',
  dinnerBeforeEnd: '18:59',
  dinnerAfter: '19:00',
  dinnerAfterEnd: '21:29',
  sleepBefore: '21:30',
  sleepBeforeEnd: '23:59',
}))
