import { teamEndpoints } from '@/api/team'
import type { LocalServers } from '../core/localServers'
import { poolOf } from '../withdrawal/data'
import { sumOf, workOf } from '../workload/data'
import { teamMembersOf, teamOf } from './data'

export default function team({ newApi, world }: LocalServers) {
  newApi.counselors.onGet(teamEndpoints.getUserTeam, (_, counselor) => teamOf(counselor))
  newApi.counselors.onGet(teamEndpoints.showTeamPatient, (_, counselor) => !!teamOf(counselor))

  newApi.counselors.onGet(teamEndpoints.showWorkIncome, (_, counselor) => !!teamOf(counselor)?.isAdmin)
  newApi.counselors.onGet(teamEndpoints.getTeamWorkLoad, (_, counselor) => ({
    history_workload: sumOf(teamMembersOf(counselor).flatMap(workOf)),
    workload_wallet: poolOf(counselor, 2).workload,
  }))
  newApi.counselors.onGet(teamEndpoints.getMyTeamMembers, (_, counselor) =>
    teamMembersOf(counselor).map((member) => ({
      id: member.userNumber,
      bbsId: member.id,
      storeuserid: member.adminUserId,
      name: member.name,
      headImg: member.avatar,
      hospitalName: member.hospital,
      memberTags: [
        { key: '管理患者', value: String(world.users.patientsOf(member).length) },
        { key: '工作量', value: String(sumOf(workOf(member))) },
      ],
    })),
  )
}
