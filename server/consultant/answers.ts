import { consultantEndpoints } from '@/api/consultant'
import type { LocalServers } from '../core/localServers'
import { medalsOf } from '../medal/data'
import { teamChoiceOf, teamOf } from '../team/data'

/** Who looks after a patient. */
export default function consultant({ newApi, world }: LocalServers) {
  newApi.patients.onGet(consultantEndpoints.getConsultantInfo, (_, patient) => {
    const counselor = world.users.counselorOf(patient)
    if (!counselor) return null
    const team = teamOf(counselor)
    return {
      id: counselor.userNumber,
      bbsId: counselor.id,
      doc_bbsid: counselor.id,
      doc_name: counselor.name,
      doc_img: counselor.avatar,
      headimg: team?.teamImg ?? '',
      hospital: counselor.hospital,
      userMedal: medalsOf(counselor),
      teamid: team?.teamId ?? 0,
      team_name: team?.teamName ?? '',
      show_team: !!team && teamChoiceOf(patient).isTeam,
    }
  })
}
