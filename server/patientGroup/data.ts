import type { GlucoseRecord } from '@/api/glucose'
import type { BloodPressureRecord } from '@/api/bloodPressure'
import { buildPressures, pressuresOf } from '../bloodPressure/data'
import { buildReadings, daysKept, readingsOf } from '../glucose/data'
import { chatsOf } from '../hub/chats'
import { teamOf } from '../team/data'
import { perOwner } from '../world/collections'
import { type Counselor, type Patient, worldOf } from '../world/users'

const recentReadings = perOwner((patient: Patient) =>
  buildReadings(patient, Math.min((patient.daysWithoutReading ?? 0) + 3, daysKept)),
)
const recentPressures = perOwner((patient: Patient) => {
  const recent = buildPressures(patient, 14)
  return recent.length ? recent : pressuresOf(patient)
})

/** The latest readings, newest first. The whole histories of a large panel would take seconds. */
export const latestReadings = (patient: Patient): readonly GlucoseRecord[] =>
  (readingsOf.isBuilt(patient) ? readingsOf : recentReadings)(patient)
export const latestPressures = (patient: Patient): readonly BloodPressureRecord[] =>
  (pressuresOf.isBuilt(patient) ? pressuresOf : recentPressures)(patient)

/** The patients from whom the counselor has unread messages. */
export function patientsWithNews(counselor: Counselor): ReadonlySet<number> {
  const unread = chatsOf(worldOf(counselor)).all.filter(({ group, unreadBy }) => !group && unreadBy.has(counselor.id))
  return new Set(unread.flatMap(({ members }) => members.filter((id) => id !== counselor.id)))
}

/** The `WayId` of all groups that counselors have put together. */
export const ownGroupWay = 1000

/** A group that a counselor has put together. */
export interface OwnGroup {
  id: string
  name: string
  /** The other members of the counselor's team see its patients. */
  isOpen: boolean
  members: Set<Patient>
}

export const groupsOf = perOwner((counselor: Counselor, world) => {
  const patients = world.users.patientsOf(counselor)
  const group = (id: string, name: string, isOpen: boolean, holds: (patient: Patient) => boolean): OwnGroup => ({
    id,
    name,
    isOpen,
    members: new Set(patients.filter(holds)),
  })
  return {
    own: [
      group('3101', '1型患者', true, ({ diabetesType }) => diabetesType === '1型'),
      group('3102', '每周随访', false, ({ complications }) => complications.includes('高血压')),
      group('3103', '家庭随访', false, () => false),
    ],
    /** System groups that the counselor has removed from the list. */
    removedWays: new Set<number>(),
  }
})

/** The patients whom the counselors of one team have opened to each other. */
export function teamPatientsFor(counselor: Counselor): Patient[] {
  const team = teamOf(counselor)
  if (!team) return []
  const members = worldOf(counselor)
    .users.counselors()
    .filter((other) => teamOf(other)?.teamId === team.teamId)
  const open = members.flatMap((member) => groupsOf(member).own.filter(({ isOpen }) => isOpen))
  return [...new Set(open.flatMap((group) => [...group.members]))]
}
