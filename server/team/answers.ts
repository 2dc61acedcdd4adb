import { teamEndpoints } from '@/api/team'
import type { LocalServers } from '../core/localServers'
import { teamOf } from './data'

export default function team({ newApi }: LocalServers) {
  newApi.counselors.onGet(teamEndpoints.getUserTeam, (_, counselor) => teamOf(counselor))
  newApi.counselors.onGet(teamEndpoints.showTeamPatient, (_, counselor) => !!teamOf(counselor))
}
