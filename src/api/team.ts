import { endpoint } from '@/common/endpoint'
import { type AdminUserId, type BbsuserId, bbsuserId, type UserId, userId } from '@/common/ids'
import { flagOf, innerRowsOf, recordOrNull, rowOf, rowsOf } from './answers'
import { texts } from './shopAnswers'
import type { Figure } from './workload'

/** A team of counselors, as one of them sees it. */
export interface CounselorTeam {
  /** 0: no team. */
  teamId: number
  teamName: string
  teamDes: string
  teamCreateTime: string
  /** Empty for the default picture. */
  teamImg: string
  id: UserId
  bbsId: BbsuserId
  name: string
  headimg: string
  hospitalId: number
  hospitalName: string
  /** The counselor administers the team. */
  isAdmin: boolean
}

/** The record of a counselor without a team. */
export const noTeam: CounselorTeam = {
  teamId: 0,
  teamName: '',
  teamDes: '',
  teamCreateTime: '',
  teamImg: '',
  id: userId(0),
  bbsId: bbsuserId(0),
  name: '',
  headimg: '',
  hospitalId: 0,
  hospitalName: '',
  isAdmin: false,
}

/** One counselor of a team, in the list of its members. */
export interface TeamMember {
  id: number
  bbsId: BbsuserId
  /** The counselor on the store server. */
  storeuserid: AdminUserId
  name: string
  headImg: string
  hospitalName: string
  /** What is told of him; first the number of his patients, then his workload. */
  memberTags: readonly { key: string; value: string }[]
}

/** A team, or one of its counselors, in the tree of teams. */
export interface TeamTreeNode {
  /** True or 1 for a team. */
  is_teaminfo: boolean | number
  teamid: number
  teamname: string
  teamimg: string
  /** The counselor; for a team its leader. */
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  storeuserid: AdminUserId
  total_members: number
  total_patient: number
  /** Per cent. */
  normal_sugar_ratio: number | string
  total_chat: number
  total_return_visit: number
  history_workload: number
  children?: readonly TeamTreeNode[]
}

/** What a team has brought in. */
export interface TeamWorkload {
  history_workload: Figure
  /** What can be withdrawn now. */
  workload_wallet: Figure
}

const readMembers = (answer: unknown): TeamMember[] =>
  rowsOf(answer).map(
    (row) =>
      ({
        ...row,
        ...texts(row, 'name', 'headImg', 'hospitalName'),
        memberTags: innerRowsOf(row.memberTags).map((tag) => texts(tag, 'key', 'value')),
      }) as unknown as TeamMember,
  )

/** Teams of counselors. */
export const teamEndpoints = {
  /** Empty for a counselor without a team. */
  getUserTeam: endpoint.getNew<void, CounselorTeam | null>('/ConsultantTeam/getUserTeam', recordOrNull),
  /** Whether the counselor may see the patients of the team. */
  showTeamPatient: endpoint.getNew<void, boolean>('/ConsultantTeam/showTeamPatient', flagOf),
  /** Whether the counselor administers the team, and so sees what it brings in. */
  showWorkIncome: endpoint.getNew<void, boolean>('/ConsultantTeam/showWorkIncome', flagOf),
  getTeamWorkLoad: endpoint.getNew<void, TeamWorkload>('/ConsultantTeam/getTeamWorkLoad', (answer) =>
    texts(rowOf(answer), 'history_workload', 'workload_wallet'),
  ),
  getMyTeamMembers: endpoint.getNew<{ teamid: number }, TeamMember[]>('/ConsultantTeam/getMyTeamMembers', readMembers),
}

declare module '@/common/events' {
  interface AppEvents {
    /** Name, introduction or picture of the counselor's team were changed. */
    GROUPINFO_UPDATE: NoPayload
  }
}
