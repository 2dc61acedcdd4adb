import type { GlucoseRecord } from '@/api/glucose'
import type { CriticalValues, NotDisturbPeriod } from '@/api/noticeSetting'
import { perOwner, perWorld } from '../world/collections'
import { timeText } from '../world/times'
import { type Counselor, isNew, type User, worldOf } from '../world/users'

/** Who follows the company's WeChat account. */
export const followersOf = perWorld(({ users }) => new Set<User>(users.counselors().filter((user) => !isNew(user))))

export const criticalValuesOf = perOwner((_: User): CriticalValues => ({ sugarLow: 3.9, sugarHigh: 16.7 }))

/** Whether a reading is one of which the counselor wants to be told. */
export function isAlarming(reading: GlucoseRecord | undefined, counselor: Counselor): boolean {
  const { sugarLow, sugarHigh } = criticalValuesOf(counselor)
  const mmolL = Number(reading?.xtsz)
  return !!reading?.isCrisis || (mmolL > 0 && (mmolL < Number(sugarLow) || mmolL > Number(sugarHigh)))
}

export const quietHoursOf = perOwner((user: User, world): NotDisturbPeriod[] =>
  user.role === '3' || isNew(user) ? [] : [{ ID: world.nextId(), StartTime: '00:00:00', EndTime: '06:30:00' }],
)

/** Whether it is one of the counselor's quiet hours, in which no crisis is reported. */
export function isUndisturbed(counselor: Counselor): boolean {
  const clock = timeText(worldOf(counselor).now()).slice(11)
  return quietHoursOf(counselor).some(({ StartTime, EndTime }) => StartTime <= clock && clock < EndTime)
}
