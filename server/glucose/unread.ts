/*
 * Tracks which readings each user has seen and counts the unread ones. Both sides start from
 * latestReadings, and markSeen must run when a user opens or enters readings, or the count stays
 * up.
 */
import type { GlucoseRecord } from '@/api/glucose'
import { latestReadings } from '../patientGroup/data'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { type Patient, type User, worldOf } from '../world/users'

/** The readings of a patient that each user has seen, by the user's id. */
const seenOf = perOwner((patient: Patient, world) => {
  const seen = new Map<number, Set<number>>()
  const { counselorId } = patient
  const isUpToDate = !world.random('unread readings', patient.id).chance(0.35)
  // About 65 in 100 patients start with nothing unread for their counselor; the others give the
  // counselor something to open.
  if (counselorId !== undefined && isUpToDate) seen.set(counselorId, new Set(latestReadings(patient).map(idOf)))
  return seen
})

const idOf = ({ xtbh }: GlucoseRecord): number => xtbh

export function markSeen(patient: Patient, reader: User, readings = latestReadings(patient)): void {
  const seen = seenOf(patient)
  // Joins old and new ids, so marking a single reading does not forget the earlier ones.
  seen.set(reader.id, new Set([...(seen.get(reader.id) ?? []), ...readings.map(idOf)]))
}

/** Readings since yesterday that a user has not seen. */
export function unreadReadings(patient: Patient, reader: User): number {
  const yesterday = timeText(daysBefore(worldOf(patient).now(), 1))
  const seen = seenOf(patient).get(reader.id)
  return latestReadings(patient).filter(({ xtsjm, xtbh }) => xtsjm > yesterday && !seen?.has(xtbh)).length
}
