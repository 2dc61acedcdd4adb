/*
 * Supplies sample parameters for the old and new member detail pages. Both first ask memberFor for
 * a team id and the sample member, then shape that member as a flat row or as a tree card; a
 * missing step leaves the page without parameters.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { teamOf } from '../team/data'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { memberRow, memberNode } from './data'

/** A member for a team's administrator to look at. Nobody else can. */
const memberFor = (user: User | undefined, { users }: World) => {
  const team = user?.role === '1' ? teamOf(user) : null
  return team?.isAdmin ? { tid: team.teamId, member: users.sample('teamMember') } : undefined
}

const queries: SampleQueries = {
  '/pages/doctor/group/doctor-group-member-details/doctor-group-member-details': (user, world) => {
    const found = memberFor(user, world)
    return found && { tid: found.tid, memberInfo: memberRow(found.member) }
  },
  '/pages/doctor/group/doctor-group-member-details-new/doctor-group-member-details-new': (user, world) => {
    const found = memberFor(user, world)
    // memberNode may find no team for the member, so the result is tested again before it is
    // returned.
    const memberInfo = found && memberNode(found.member)
    return memberInfo && { tid: found.tid, memberInfo }
  },
}
export default queries
