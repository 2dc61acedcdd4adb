import type { CounselorTeam } from '@/api/team'
import { teamAddress } from '../core/pictures'
import { refusalCode, refuse } from '../core/refuse'
import { perOwner, perWorld } from '../world/collections'
import { type Counselor, isApproved, type Patient, worldOf } from '../world/users'
import type { World } from '../world/world'

/** A team with the teams below it. */
export interface Team {
  id: number
  name: string
  about: string
  img: string
  /** Shown to its counselors. */
  notice: string
  leader: Counselor
  /** Without those of the teams below. */
  members: () => Counselor[]
  teams: Team[]
}

type GivenTeam = Pick<Team, 'id' | 'name' | 'leader'> & Partial<Team>

export const createTeam = (given: GivenTeam): Team => ({
  about: '内分泌科医生、护士和营养师一起陪您控糖。',
  img: teamAddress(given.name),
  notice: '',
  members: () => [given.leader],
  teams: [],
  ...given,
})

/** The teams below the first one. They have to be added before anybody asks for a team. */
export const lowerTeamsOf = perWorld((): Team[] => [])

/**
 * The counselors of the first hospital work as a team. The one with more than a thousand patients has a team of their
 * own.
 */
export const teamsOf = perWorld((world): Team[] => {
  const [leader, busy] = [world.users.sample('counselor'), world.users.sample('busyCounselor')]
  const teams = lowerTeamsOf(world)
  const first = createTeam({
    id: 501,
    name: '榕江控糖团队',
    about: '内分泌科医生、护士和营养师一起陪您控糖。我们每周随访一次，按您的血糖调整饮食和运动建议。',
    notice: '本月团队例会改为周五下午三点，请准备好患者随访情况。',
    leader,
    members() {
      const placed = new Set([busy, ...teams.flatMap(everybodyIn)])
      const patients = world.users.patients()
      /** Some accounts of the hospital only give lessons. They belong to no team. */
      const isColleague = ({ id, phone }: Counselor) =>
        !!phone || patients.some(({ counselorId }) => counselorId === id)
      return world.users
        .counselors()
        .filter(
          (one) => one.hospitalId === leader.hospitalId && isApproved(one) && !placed.has(one) && isColleague(one),
        )
    },
    teams,
  })
  const studio = createTeam({
    id: 502,
    name: '沈清和工作室',
    about: '沈清和医生每天看糖友上传的血糖，晚上在线答疑。每月第一个周六讲一次课，新糖友从怎么测、怎么记学起。',
    leader: busy,
  })
  return [first, studio]
})

export const everybodyIn = (team: Team): Counselor[] => [...team.members(), ...team.teams.flatMap(everybodyIn)]

const withThoseBelow = (team: Team): Team[] => [team, ...team.teams.flatMap(withThoseBelow)]

/** The team, or the one below it, of which a request speaks. */
export const findTeam = (world: World, id: number | string): Team | undefined =>
  teamsOf(world)
    .flatMap(withThoseBelow)
    .find((team) => team.id === Number(id))

export function teamOf(counselor: Counselor): CounselorTeam | null {
  const team = teamsOf(worldOf(counselor)).find((one) => everybodyIn(one).includes(counselor))
  return team ? recordOf(team, counselor) : null
}

/** The team as one of its counselors sees it. */
export function recordOf(team: Team, counselor: Counselor): CounselorTeam {
  const { id, userNumber, name, avatar, hospitalId, hospital } = counselor
  return {
    teamId: team.id,
    teamName: team.name,
    teamDes: team.about,
    teamCreateTime: '2023-06-01 09:00:00',
    teamImg: team.img,
    teamMsg: team.notice,
    id: userNumber,
    bbsId: id,
    name,
    headimg: avatar,
    hospitalId,
    hospitalName: hospital,
    isAdmin: counselor === team.leader,
  }
}

/** Whether a patient has chosen the counselor's whole team. */
export const teamChoiceOf = perOwner((_: Patient) => ({ isTeam: false }))

/** The counselors who work together with this one, this one included. */
export function teamMembersOf(counselor: Counselor): Counselor[] {
  const team = teamOf(counselor)
  const found = team && findTeam(worldOf(counselor), team.teamId)
  return found ? everybodyIn(found) : []
}

/** The teams that a counselor administers, with those below them. */
const ledTeamsOf = (counselor: Counselor): Team[] =>
  teamsOf(worldOf(counselor))
    .flatMap(withThoseBelow)
    .filter(({ leader }) => leader === counselor)
    .flatMap(withThoseBelow)

export function ledTeam(counselor: Counselor, id: number | string): Team {
  const team = ledTeamsOf(counselor).find((one) => one.id === Number(id))
  return team ?? refuse(refusalCode.refused, '只有团队管理者可以查看')
}

/** The patients whom a team's administrator may look at. */
export const ledPatientsOf = (counselor: Counselor): Patient[] =>
  [...new Set(ledTeamsOf(counselor).flatMap(everybodyIn))].flatMap((member) =>
    worldOf(counselor).users.patientsOf(member),
  )
