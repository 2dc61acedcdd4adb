/*
 * Answers counselors' requests about their team, its members, its work and its income. What
 * concerns the counselor's own team goes through `teamOf` or `teamMembersOf`, which find nothing
 * for those without one. Changes, statistics and income go through `ledTeam`, which refuses
 * whoever leads neither the team nor one above it.
 */
import { statisticsEndpoints } from '@/api/statistics'
import { teamEndpoints } from '@/api/team'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { poolOf, teamShare } from '../withdrawal/data'
import { memberRow } from '../teamMember/data'
import { sumOf, workOf } from '../workload/data'
import type { Counselor } from '../world/users'
import { everybodyIn, findTeam, ledTeam, recordOf, teamMembersOf, teamOf } from './data'
import { statisticsOf } from './statistics'

export default function team({ newApi: { counselors }, world, files }: LocalServers) {
  counselors.onGet(teamEndpoints.getUserTeam, (_, counselor) => teamOf(counselor))
  counselors.onGet(teamEndpoints.getMyTeam, ({ teamid }, counselor) => {
    const found = findTeam(world, teamid)
    // Members of the teams below count too. An unknown team and somebody else's get the same
    // refusal.
    if (!found || !everybodyIn(found).includes(counselor)) return refuse(refusalCode.refused, '您不在该团队中')
    return recordOf(found, counselor)
  })
  counselors.on(teamEndpoints.setTeamInfo, ({ teamId, teamName, teamDes, img }, counselor) => {
    Object.assign(ledTeam(counselor, teamId), { name: teamName, about: teamDes, img })
  })
  counselors.on(teamEndpoints.uploadTeamImg, ({ teamId, img }, counselor) => {
    // Called only for its refusal, and before the picture is kept, so that nothing is stored for
    // others.
    ledTeam(counselor, teamId)
    return files.keep(img)
  })
  counselors.on(teamEndpoints.createConsultantTeamReservation, (_, counselor) => {
    if (teamOf(counselor)) refuse(refusalCode.refused, '您已加入团队')
  })

  counselors.onGet(teamEndpoints.showTeamPatient, (_, counselor) => !!teamOf(counselor))
  // Leading a lower team is not enough: `teamOf` looks at the top teams, so the leader of 511 gets
  // false.
  counselors.onGet(teamEndpoints.showWorkIncome, (_, counselor) => !!teamOf(counselor)?.isAdmin)
  counselors.onGet(teamEndpoints.getTeamWorkLoad, (_, counselor) => ({
    history_workload: sumOf(teamMembersOf(counselor).flatMap(workOf)),
    workload_wallet: poolOf(counselor, 2).workload,
  }))
  counselors.onGet(teamEndpoints.getMyTeamMembers, (_, counselor) => teamMembersOf(counselor).map(memberRow))

  counselors.onGet(statisticsEndpoints.getTeamStatistics, ({ teamid }, counselor) =>
    statisticsOf(ledTeam(counselor, teamid)),
  )
  counselors.onGet(teamEndpoints.getTeamIncome, ({ teamid }, counselor) => {
    // The administrator's own work is left out of the members' part. With a share of 0.1, work of
    // 255 by the others gives 25.
    const others = everybodyIn(ledTeam(counselor, teamid)).filter((member: Counselor) => member !== counselor)
    return {
      WithdrawRatio: teamShare * 100,
      ManagerAllTeam: poolOf(counselor, 2).workload,
      MemberAllWorkloadTeam: Math.floor(teamShare * sumOf(others.flatMap(workOf))),
    }
  })
}
