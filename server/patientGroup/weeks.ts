/*
 * Picks a patient's glucose and pressure readings of this calendar week or the last one and
 * reduces each to a level. The two week functions choose between the full history and a shorter
 * one, ofWeek cuts the week out by comparing time texts, and marksOfWeek offers both kinds under
 * one signature.
 */
import type { BloodPressureRecord } from '@/api/bloodPressure'
import type { GlucoseRecord } from '@/api/glucose'
import { type GlucoseLevel, levelOf } from '@/api/glucoseRules'
import { buildPressures, pressuresOf } from '../bloodPressure/data'
import { buildReadings, readingsOf } from '../glucose/data'
import { perOwner } from '../world/collections'
import { mondayOf, timeText } from '../world/times'
import { type Patient, worldOf } from '../world/users'

/** 0 for this week, which began on Monday, 1 for the one before it. */
export type WeeksAgo = 0 | 1

// The whole histories of a large panel would take seconds.
const fortnight = 14
/**
 * Fourteen days cover both weeks: on a Sunday, the Monday of last week lies 13 days back. A
 * further step in WeeksAgo would need more.
 */
const recentReadings = perOwner((patient: Patient) => buildReadings(patient, fortnight))
const recentPressures = perOwner((patient: Patient) => buildPressures(patient, fortnight))

/** Newest first, like all lists in this file. */
export const glucoseOfWeek = (patient: Patient, weeksAgo: WeeksAgo): GlucoseRecord[] =>
  ofWeek(patient, weeksAgo, (readingsOf.isBuilt(patient) ? readingsOf : recentReadings)(patient), 'xtsjm')

/**
 * Asking isBuilt first keeps this from setting off the full history. Once that exists, it is
 * preferred to the fortnight.
 */
export const pressuresOfWeek = (patient: Patient, weeksAgo: WeeksAgo): BloodPressureRecord[] =>
  ofWeek(patient, weeksAgo, (pressuresOf.isBuilt(patient) ? pressuresOf : recentPressures)(patient), 'pressureTime')

function ofWeek<Field extends string, Row extends Record<Field, string>>(
  patient: Patient,
  weeksAgo: WeeksAgo,
  rows: readonly Row[],
  time: Field,
): Row[] {
  const now = worldOf(patient).now()
  const first = timeText(mondayOf(now, weeksAgo))
  // The end is exclusive, so a reading at the very start of Monday belongs to the new week only.
  // This week is open-ended: '9' sorts after texts that begin with a year of our time.
  const end = weeksAgo ? timeText(mondayOf(now, weeksAgo - 1)) : '9'
  return rows.filter((row) => row[time] >= first && row[time] < end)
}

/**
 * A reading without a level counts as normal here, so there are as many marks as readings.
 */
export const glucoseMark = ({ xtgd }: GlucoseRecord): GlucoseLevel => levelOf(xtgd) ?? 'normal'

/**
 * Whatever is neither low nor normal becomes high, including any finer grades.
 */
export const pressureMark = ({ healthLevel }: BloodPressureRecord): GlucoseLevel =>
  healthLevel === 'low' || healthLevel === 'normal' ? healthLevel : 'high'

/** The marks of the readings of a week. */
export const marksOfWeek = {
  glucose: (patient: Patient, weeksAgo: WeeksAgo) => glucoseOfWeek(patient, weeksAgo).map(glucoseMark),
  pressure: (patient: Patient, weeksAgo: WeeksAgo) => pressuresOfWeek(patient, weeksAgo).map(pressureMark),
}
