/*
 * Builds and keeps each user's weighings and scale binding. Generated and newly sent entries both
 * pass through createRecord, so they end up in the same form. The generated history is drawn from
 * a random source named after the user's id.
 */
import { composeBody } from '../../simulators/bodyComposition'
import type { BodyFatEntry, BodyFatRecord } from '@/api/bodyFat'
import { readBodyFatRecord } from '@/api/bodyFatAnswers'
import { handEntry, measuredBody } from '@/api/bodyFatRules'
import type { ScaleBinding } from '@/nativeplugins/ppScalePlugin'
import { perOwner } from '../world/collections'
import { ageOf, daysBefore, timeText } from '../world/times'
import type { Patient, User } from '../world/users'

/**
 * The id and source name follow the spread, so they win over fields of the same name in the entry.
 */
export const createRecord = (id: number, entry: BodyFatEntry): BodyFatRecord =>
  readBodyFatRecord({
    ...entry,
    id,
    datasourcename: entry.datasource === 'manual' ? '手动录入' : '体脂秤',
  }) as BodyFatRecord

/**
 * Times are compared as text; when they are equal, the higher id counts as newer.
 */
export const newestFirst = (one: BodyFatRecord, other: BodyFatRecord): number =>
  other.time.localeCompare(one.time) || other.id - one.id

/**
 * Patients weigh themselves about once a week, now and then on another scale. Counselors have just begun. Newest first.
 */
export const weighingsOf = perOwner((user: User, world): BodyFatRecord[] => {
  const isPatient = user.role === '3'
  if (isPatient && !user.weightKg) return []
  const { heightCm, weightKg } = isPatient ? user : counselorBody
  const random = world.random('weighings', user.id)
  const age = ageOf(user.birthDate || '1985-01-01', world.now())
  const records: BodyFatRecord[] = []
  // Steps back a few days at a time, so each day gets at most one record and the list grows newest
  // first without sorting. As daysAgo stays below 1000, the ids made from it do not collide: user
  // 5, 12 days ago, gives 5012.
  for (let daysAgo = random.whole(1, 3); daysAgo < (isPatient ? 200 : 10); daysAgo += random.whole(3, 9)) {
    const time = timeText(daysBefore(world.now(), daysAgo, 7, random.whole(0, 55)))
    // Older weights are higher, by 3 kg at 180 days, so the curve falls towards today.
    const kg = weightKg + daysAgo / 60 + random.decimal(-0.6, 0.6, 1)
    // Typed weights are whole kilograms, while those of the scale are rounded to 0.05 kg: 70.13
    // becomes 70.15.
    const entry = random.chance(0.15)
      ? handEntry(time, Math.round(kg))
      : { time, ...measuredBody(composeBody({ age, heightCm, sex: user.sex, weightKg: Math.round(kg * 20) / 20 })) }
    records.push(createRecord(user.id * 1000 + daysAgo, entry))
  }
  return records
})

export const counselorBody: Pick<Patient, 'heightCm' | 'weightKg'> = { heightCm: 165, weightKg: 56 }

/**
 * The binding sits in an object so that handlers can replace it while the user's entry stays the
 * same.
 */
export const scaleOf = perOwner((_: User): { binding: ScaleBinding | null } => ({ binding: null }))

/** The scale that the simulated phone finds. */
export const foundScale: ScaleBinding = { bleAddress: 'C8:B2:1E:40:7A:31', bleName: 'Health Scale', bleType: 'CF568' }
