/*
 * Works out sample page parameters for three team screens. Two depend on the given user's own team
 * and yield undefined without a fitting one; the third starts from the sample counselor and falls
 * back to id 0.
 */
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { teamOf } from './data'

/**
 * Other roles never reach teamOf, and a null from it becomes undefined.
 */
const ownTeam = (user: User | undefined) => (user?.role === '1' ? teamOf(user) : undefined) ?? undefined

const queries: SampleQueries = {
  '/pages/doctor/group/doctor-group-info/doctor-group-info': (user) => {
    const team = ownTeam(user)
    return team && { teamId: team.teamId }
  },
  '/pages/doctor/group/doctor-group-introduce/doctor-group-introduce': (user) => {
    const groupInfo = ownTeam(user)
    return groupInfo?.isAdmin ? { groupInfo } : undefined
  },
  '/pages/doctor/team-info/team-info': (_: User | undefined, { users }: World) => ({
    id: teamOf(users.sample('counselor'))?.teamId ?? 0,
  }),
}
export default queries
