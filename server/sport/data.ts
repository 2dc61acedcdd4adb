import type { SportRecord } from '@/api/sport'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { isNew, type Patient } from '../world/users'

export const sportTypes = ['散步', '快走', '慢跑', '骑车', '游泳', '太极拳', '广场舞'].map((label, index) => ({
  id: index + 1,
  label,
}))

const days: readonly (readonly (readonly [type: number, minutes: number, remark: string])[])[] = [
  [[2, 30, '午饭后一小时']],
  [
    [6, 40, '公园晨练'],
    [1, 20, ''],
  ],
  [[4, 45, '']],
  [[2, 25, '走后血糖5.8']],
]

/** The days of the patient's exercise, the latest first; every fifth day is one of rest. */
export const sportOf = perOwner((patient: Patient, world): SportRecord[] =>
  Array.from({ length: patient.counselorId && !isNew(patient) ? 30 : 0 }, (_, daysAgo) => daysAgo).flatMap(
    (daysAgo) => {
      const { [daysAgo % 5]: exercises } = days
      if (!exercises) return []
      const ymd = dayText(daysBefore(world.now(), daysAgo))
      return {
        nid: world.nextId(),
        ymd,
        sportProject: exercises.map(([type, sportMinute, remark]) => ({
          sportNid: world.nextId(),
          sportType: type,
          sportTypeName: sportTypes[type - 1]?.label ?? '',
          sportMinute,
          sportStartDate: ymd,
          remark: daysAgo < days.length ? remark : '',
        })),
      }
    },
  ),
)
