import type { GlucoseRecord } from '@/api/glucose'
import type { BloodPressureRecord } from '@/api/bloodPressure'
import { buildPressures, pressuresOf } from '../bloodPressure/data'
import { buildReadings, daysKept, readingsOf } from '../glucose/data'
import { chatsOf } from '../hub/chats'
import { teamOf } from '../team/data'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { type Counselor, isNew, type Patient, worldOf } from '../world/users'

/** What a counselor's lists tell of a patient besides the measurements. */
export const careOf = perOwner((patient: Patient, world) => {
  if (isNew(patient)) return { remark: '', joinedAt: timeText(world.now()), relatives: [], inviter: '' }
  const random = world.random('care', patient.id)
  const relatives = random.chance(0.25) ? random.whole(1, 3) : 0
  return {
    /** The counselor's own name for the patient, or the server's word for how the patient came. */
    remark: random.chance(0.2) ? random.pick(remarks) : random.chance(0.3) ? random.pick(origins) : '',
    joinedAt: timeText(daysBefore(world.now(), daysInCare(random.whole(0, 900)))),
    relatives: ['晓东', '婷', '磊'].slice(0, relatives).map((name) => `${patient.name.charAt(0)}${name}`),
    inviter: random.chance(0.1) ? '护士长邀请' : '',
  }
})

/** Somebody is always new. */
const daysInCare = (days: number): number => (days < 50 ? days % 10 : days)

/** For how many whole days the patient has had his counselor. */
export const daysWithCounselor = (patient: Patient): number =>
  Math.floor((worldOf(patient).now().getTime() - Date.parse(careOf(patient).joinedAt)) / 86_400_000)

const origins = ['系统推荐', '扫码关联', '扫描二维码', '扫码绑定'] as const
const remarks = ['3床', '胰岛素泵', '每周二复诊', '控糖营二期学员', '控糖营二期学员组长', '李主任转诊'] as const

const recentReadings = perOwner((patient: Patient) =>
  buildReadings(patient, Math.min((patient.daysWithoutReading ?? 0) + 3, daysKept)),
)
const recentPressures = perOwner((patient: Patient) => {
  const recent = buildPressures(patient, 14)
  return recent.length ? recent : pressuresOf(patient)
})

/** The latest ones, newest first; the whole history of a large panel would take seconds. */
export const latestReadings = (patient: Patient): readonly GlucoseRecord[] =>
  (readingsOf.isBuilt(patient) ? readingsOf : recentReadings)(patient)
export const latestPressures = (patient: Patient): readonly BloodPressureRecord[] =>
  (pressuresOf.isBuilt(patient) ? pressuresOf : recentPressures)(patient)

/** Of whom the counselor has something to read. */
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
      group('3102', '高血压患者', false, ({ complications }) => complications.includes('高血压')),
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
