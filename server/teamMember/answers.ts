/*
 * Answers counselors' questions about the people of a team: the tree, one member's patients and
 * one member's workload. The tree is open to everybody in the team, while the other two go through
 * memberFor, which demands a team led by the asker before it looks for the member. Lists are cut
 * into pages last, after the choice of records.
 */
import { teamMemberEndpoints } from '@/api/teamMember'
import { type BbsuserId, sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { refusalCode, refuse } from '../core/refuse'
import { patientPage } from '../patientGroup/patientPage'
import { everybodyIn, findTeam, ledTeam } from '../team/data'
import { monthOf, sumOf, workOf } from '../workload/data'
import type { Counselor } from '../world/users'
import { nodeOf } from './data'

/** What is told of a team's counselors. */
export default function teamMember({ newApi: { counselors }, world }: LocalServers) {
  counselors.onGet(teamMemberEndpoints.getTeamLayerTree, ({ teamid }, counselor) => {
    const team = findTeam(world, teamid)
    // An unknown team and a team without the asker get the same refusal. The check compares
    // counselor objects, not ids.
    if (!team || !everybodyIn(team).includes(counselor)) return refuse(refusalCode.refused, '您不在该团队中')
    return nodeOf(team)
  })

  /** A member of a team that the counselor administers, who may then see the member's patients and workload. */
  function memberFor(counselor: Counselor, teamid: string, id: BbsuserId): Counselor {
    // The search covers everybodyIn the led team, so a counselor outside it is refused even if the
    // id exists.
    const member = everybodyIn(ledTeam(counselor, teamid)).find((one) => sameId(one.id, id))
    return member ?? refuse(refusalCode.refused, '该咨询师不在您的团队中')
  }

  counselors.onGet(
    teamMemberEndpoints.GetConsultantTeamMemberPatients,
    ({ page, pageSize, search, teamid, bbsuserid }, counselor) =>
      patientPage(
        world.users.patientsOf(memberFor(counselor, teamid, bbsuserid)),
        { page, pageSize, search },
        counselor,
      ),
  )
  counselors.onGet(
    teamMemberEndpoints.getTeamMemberWorkLoadRecordV2,
    ({ page, pageSize, bbsid, teamid, date }, counselor) => {
      // Empty text, '0' and text that is no number all come out falsy here; '20' passes.
      if (!Number(pageSize)) refuse(refusalCode.refused, '缺少每页条数')
      // A full date chooses its month: '2024-03-05' is cut to '2024-03'. Without a date all
      // records stay.
      const works = workOf(memberFor(counselor, teamid, bbsid)).filter(
        (work) => !date || monthOf(work) === date.slice(0, 7),
      )
      // The total covers every chosen record, not just those on the requested page.
      return {
        worklaod: sumOf(works),
        data: pageOf(works, page, pageSize).map(({ title, patient, created_at, count_workload }) => ({
          title,
          content: patient ? `患者：${patient.name}` : '',
          created_at,
          workload: count_workload,
        })),
      }
    },
  )
}
