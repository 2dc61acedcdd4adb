import { endpoint } from '@/common/endpoint'
import type { BbsuserId, UserId } from '@/common/ids'
import type { UserTag } from './account'
import { flagOf, idOf, innerRowsOf, isYes, numbers, type Row, rowOf, rowsOf, texts } from './answers'

/** A counselor as patients see them, and the team that looks after the patient. */
export interface ConsultantCard {
  id: UserId
  bbsId: BbsuserId
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  headimg: string
  hospital: string
  hospital_province: string
  hospital_city: string
  userMedal: { img: string }[]
  usertag: UserTag[]
  teamid: number
  team_name: string
  /** Whether the patient is shown the team in place of the counselor. */
  show_team: boolean
}

/** A counselor of a team. */
export interface TeamCounselor {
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
  team_des: string
}

const withMedals = (row: Row) => ({ ...row, userMedal: innerRowsOf(row.userMedal).map((medal) => texts(medal, 'img')) })

/** null if there is no such counselor. */
const readCard = (answer: unknown): ConsultantCard | null => {
  if (!answer) return null
  const row = rowOf(answer)
  return {
    ...withMedals(row),
    ...texts(row, 'doc_name', 'doc_img', 'headimg', 'hospital', 'hospital_province', 'hospital_city', 'team_name'),
    ...numbers(row, 'teamid'),
    id: idOf(row.id),
    bbsId: idOf(row.bbsId),
    doc_bbsid: idOf(row.doc_bbsid),
    show_team: isYes(row.show_team),
    usertag: innerRowsOf(row.usertag).map((tag) => texts(tag, 'tag_name', 'tag_theme_color')),
  }
}

const readTeamCounselor = (row: Row): TeamCounselor => ({
  ...withMedals(row),
  ...texts(row, 'doc_name', 'doc_img', 'position', 'hospital', 'personalProfile'),
  docid: idOf(row.docid),
  doc_bbsid: idOf(row.doc_bbsid),
})

/** The counselor and the team that look after a patient. */
export const consultantEndpoints = {
  /** The patient's own counselor. */
  getConsultantInfo: endpoint.getNew<void, ConsultantCard | null>('/patient/consultant/getConsultantInfo', readCard),
  /** The counselor with this community user id. */
  getPatientConsultantInfo: endpoint.getNew<{ bbsid: BbsuserId }, ConsultantCard | null>(
    '/patient/consultant/getConsultantInfo',
    readCard,
  ),
  getTeamInfo: endpoint.getNew<{ teamid: number }, TeamInfo>('/patient/consultant/getTeamInfo', (answer) =>
    texts(rowOf(answer), 'team_name', 'hospital_province', 'hospital_city', 'team_des'),
  ),
  getTeamDescriptionMembers: endpoint.getNew<{ teamid: number }, TeamCounselor[]>(
    '/ConsultantTeam/getTeamDescriptionMembers',
    (answer) => rowsOf(answer).map(readTeamCounselor),
  ),
  /** Whether the patient may leave the counselor. */
  isUnBindConsultant: endpoint.getNew<void, boolean>('/patient/consultant/showUnBindConsultant', flagOf),
  /** The token names the counselor, so refresh it afterwards. */
  unBindConsultant: endpoint.postNew('/patient/consultant/unBindConsultant'),
}
