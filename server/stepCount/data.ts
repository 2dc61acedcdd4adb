import type { DaySteps } from '@/api/stepCount'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { isNew, type Patient } from '../world/users'

const days = 7

/** What WeChat has counted; some have not linked it, and on some days nobody has carried the phone. */
export const stepsOf = perOwner((patient: Patient, world): { unionid: string; days: DaySteps[] } => {
  const random = world.random('steps', patient.id)
  const usual = random.whole(2500, 9500)
  return {
    unionid: !isNew(patient) && random.chance(0.8) ? `o${patient.id}-${random.whole(100_000, 999_999)}` : '',
    days: Array.from({ length: days }, (_, daysAgo) => ({
      ymd: dayText(daysBefore(world.now(), daysAgo)).slice('2024-'.length),
      num: daysAgo && random.chance(0.08) ? '' : String(Math.round(usual * random.decimal(0.5, 1.6, 2))),
    })),
  }
})
