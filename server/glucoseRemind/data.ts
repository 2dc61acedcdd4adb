/*
 * Builds the reminders that a patient starts with: none for a new patient, else one before
 * breakfast and one after dinner.
 */
import type { GlucoseReminder } from '@/api/glucoseRemind'
import { perOwner } from '../world/collections'
import { isNew, type Patient } from '../world/users'

export const remindersOf = perOwner((patient: Patient, world): GlucoseReminder[] =>
  isNew(patient)
    ? []
    : [
        { id: world.nextId(), sugar_time: '07:00', sjd: '早餐前', remark: '起床后先测，再吃药' },
        { id: world.nextId(), sugar_time: '20:30', sjd: '晚餐后', remark: '' },
      ],
)
