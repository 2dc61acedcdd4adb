import { endpoint } from '@/common/endpoint'
import type { AdminUserId, BbsuserId } from '@/common/ids'
import { idOf, innerRowsOf, isYes, numberOf, type Row, rowOf, texts } from './answers'
import { type PatientSummary, readPatients } from './patientGroup'
import { type Figure, type GainedWorkload, readGainedWorkload } from './workload'

/** A team, or one of its counselors, in the tree of teams. */
export interface TeamTreeNode {
  /** true for a team, false for a counselor. */
  is_teaminfo: boolean
  /** The team, or the one to which the counselor belongs. */
  teamid: number
  teamname: string
  teamimg: string
  /** The counselor, or the leader of the team. */
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  storeuserid: AdminUserId
  total_members: Figure
  total_patient: Figure
  /** Readings on target, in per cent. */
  normal_sugar_ratio: Figure
  /** Conversations between counselors and patients. */
  total_chat: Figure
  total_return_visit: Figure
  history_workload: Figure
  children: readonly TeamTreeNode[]
}

/** What a member of a team has brought in during one month, or in all. */
interface MemberWorkloadPage {
  worklaod: Figure
  data: GainedWorkload[]
}

const readNode = (row: Row): TeamTreeNode => ({
  ...row,
  ...texts(row, 'teamname', 'teamimg', 'doc_name', 'doc_img', 'total_members', 'total_patient'),
  ...texts(row, 'normal_sugar_ratio', 'total_chat', 'total_return_visit', 'history_workload'),
  doc_bbsid: idOf(row.doc_bbsid),
  storeuserid: idOf(row.storeuserid),
  is_teaminfo: isYes(row.is_teaminfo),
  teamid: numberOf(row.teamid) ?? 0,
  children: innerRowsOf(row.children).map(readNode),
})

/** What an administrator sees about the members of a team. */
export const teamMemberEndpoints = {
  /** The team with its counselors and the teams below it. */
  getTeamLayerTree: endpoint.getNew<{ teamid: number }, TeamTreeNode>('/ConsultantTeam/getTeamLayerTree', (answer) =>
    readNode(rowOf(answer)),
  ),
  /** The patients of one member; `page` counts from 1. */
  GetConsultantTeamMemberPatients: endpoint.getNew<
    { page: number; pageSize: number; search: string; teamid: number; bbsuserid: BbsuserId },
    PatientSummary[]
  >('/ConsultantTeam/getMemberPatient', readPatients),
  /** What one member has brought in; `date` is the first day of a month, or empty for all. */
  getTeamMemberWorkLoadRecordV2: endpoint.getNew<
    { page: number; pageSize: number; bbsid: BbsuserId; teamid: number; date: string },
    MemberWorkloadPage
  >('/ConsultantTeam/getTeamMemberWorkLoadRecord/v2', (answer) => {
    const row = rowOf(answer)
    return { ...texts(row, 'worklaod'), data: readGainedWorkload(row.data) }
  }),
}
