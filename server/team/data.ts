import type { CounselorTeam } from '@/api/team'
import { perOwner } from '../world/collections'
import { type Counselor, isApproved, type Patient, worldOf } from '../world/users'

/** The counselors of the first hospital work as a team, which its first one leads. */
export function teamOf(counselor: Counselor): CounselorTeam | null {
  const leader = worldOf(counselor).users.sample('counselor')
  if (counselor.hospitalId !== leader.hospitalId) return null
  const { id, userNumber, name, avatar, hospitalId, hospital } = counselor
  return {
    teamId: 501,
    teamName: '榕江控糖团队',
    teamDes: '内分泌科医生、护士和营养师一起陪您控糖。',
    teamCreateTime: '2023-06-01 09:00:00',
    teamImg: '',
    id: userNumber,
    bbsId: id,
    name,
    headimg: avatar,
    hospitalId,
    hospitalName: hospital,
    isAdmin: counselor === leader,
  }
}

/** Whether a patient has chosen the counselor's whole team. */
export const teamChoiceOf = perOwner((_: Patient) => ({ isTeam: false }))

/** The counselors who work together with this one; he himself is one of them. */
export const teamMembersOf = (counselor: Counselor): Counselor[] =>
  teamOf(counselor)
    ? worldOf(counselor)
        .users.counselors()
        .filter((member) => member.hospitalId === counselor.hospitalId && isApproved(member))
    : []
