import { endpoint } from '@/common/endpoint'
import type { BbsuserId, UserId } from '@/common/ids'
import { flagOf, innerRowsOf, recordOf, type Row, rowOf, rowsOf } from './answers'

/** The patient's counselor, or the team that looks after the patient. */
interface ConsultantCard {
  id: UserId
  bbsId: BbsuserId
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  headimg: string
  hospital: string
  userMedal: { img: string }[]
  teamid: number
  team_name: string
  /** Shown as a team. */
  show_team: boolean
}

/** A counselor of that team, as patients see him. */
interface TeamCounselor {
  docid: UserId
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  position: string
  hospital: string
  personalProfile: string
  userMedal: { img: string }[]
}

interface TeamInfo {
  team_name: string
  hospital_province: string
  hospital_city: string
  /** Rich text. */
  team_des: string
}

const withMedals = <Kind extends ConsultantCard | TeamCounselor>(row: Row): Kind =>
  ({ ...row, userMedal: innerRowsOf(row.userMedal) }) as unknown as Kind

/** Who looks after a patient. */
export const consultantEndpoints = {
  /** Empty for a patient without a counselor. */
  getConsultantInfo: endpoint.getNew<void, ConsultantCard | null>('/patient/consultant/getConsultantInfo', (answer) =>
    answer ? withMedals(rowOf(answer)) : null,
  ),
  getTeamInfo: endpoint.getNew<{ teamid: number }, TeamInfo>('/patient/consultant/getTeamInfo', recordOf),
  getTeamDescriptionMembers: endpoint.getNew<{ teamid: number }, TeamCounselor[]>(
    '/ConsultantTeam/getTeamDescriptionMembers',
    (answer) => rowsOf(answer).map(withMedals<TeamCounselor>),
  ),
  /** Whether the patient may leave the counselor. */
  isUnBindConsultant: endpoint.getNew<void, boolean>('/patient/consultant/showUnBindConsultant', flagOf),
  /** The token names the counselor, so refresh it afterwards. */
  unBindConsultant: endpoint.postNew('/patient/consultant/unBindConsultant'),
}
