import { endpoint } from '@/common/endpoint'
import type { BbsuserId, UserId } from '@/common/ids'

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

/** Who looks after a patient. */
export const consultantEndpoints = {
  /** Empty for a patient without a counselor. */
  getConsultantInfo: endpoint.getNew<void, ConsultantCard | null>('/patient/consultant/getConsultantInfo'),
  getTeamInfo: endpoint.getNew<{ teamid: number }, TeamInfo>('/patient/consultant/getTeamInfo'),
  getTeamDescriptionMembers: endpoint.getNew<{ teamid: number }, TeamCounselor[]>(
    '/ConsultantTeam/getTeamDescriptionMembers',
  ),
  /** Whether the patient may leave the counselor. */
  isUnBindConsultant: endpoint.getNew<void, boolean>('/patient/consultant/showUnBindConsultant'),
  /** The token names the counselor, so refresh it afterwards. */
  unBindConsultant: endpoint.postNew('/patient/consultant/unBindConsultant'),
}
