import { endpoint } from '@/common/endpoint'
import { type AdminUserId, type BbsuserId, bbsuserId, type UserId, userId } from '@/common/ids'
import { addressOf, flagOf, idOf, innerRowsOf, isYes, numbers, rowOf, rowsOf, texts } from './answers'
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
  /** A notice for its counselors. */
  teamMsg?: string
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
  /** The counselor's id on the store server. */
  storeuserid: AdminUserId
  name: string
  headImg: string
  hospitalName: string
  /** Facts about the counselor: first the number of patients, then the workload. */
  memberTags: readonly { key: string; value: string }[]
}

/** What a team brings its administrator. */
interface TeamIncomeSummary {
  /** The administrator's share of what the other members bring in, in per cent. */
  WithdrawRatio: Figure
  /** The team's workload that can be withdrawn. */
  ManagerAllTeam: Figure
  /** All that the administrator has gained by the team. */
  MemberAllWorkloadTeam: Figure
}

/** What a team has brought in. */
interface TeamWorkload {
  history_workload: Figure
  /** What can be withdrawn now. */
  workload_wallet: Figure
}

/** For a counselor without a team, the server sends nothing or an empty record. */
function readTeam(answer: unknown): CounselorTeam | null {
  if (!answer) return null
  const row = rowOf(answer)
  return {
    ...row,
    ...texts(row, 'teamName', 'teamDes', 'teamCreateTime', 'teamImg', 'teamMsg', 'name', 'headimg', 'hospitalName'),
    ...numbers(row, 'teamId', 'hospitalId'),
    id: idOf(row.id),
    bbsId: idOf(row.bbsId),
    isAdmin: isYes(row.isAdmin),
  }
}

const readMembers = (answer: unknown): TeamMember[] =>
  rowsOf(answer).map((row) => ({
    ...row,
    ...numbers(row, 'id'),
    bbsId: idOf(row.bbsId),
    storeuserid: idOf(row.storeuserid),
    ...texts(row, 'name', 'headImg', 'hospitalName'),
    memberTags: innerRowsOf(row.memberTags).map((tag) => texts(tag, 'key', 'value')),
  }))

/** Teams of counselors. */
export const teamEndpoints = {
  /** Empty for a counselor without a team. */
  getUserTeam: endpoint.getNew<void, CounselorTeam | null>('/ConsultantTeam/getUserTeam', readTeam),
  getMyTeam: endpoint.getNew<{ teamid: number }, CounselorTeam | null>('/ConsultantTeam/getMyTeam', readTeam),
  setTeamInfo: endpoint.postNew<{ teamId: number; teamName: string; teamDes: string; img: string }, void>(
    '/ConsultantTeam/setTeamInfo',
  ),
  /** `img` is a data URL; the answer is the address of the stored picture. */
  uploadTeamImg: endpoint.postNew<{ teamId: number; img: string }, string>('/ConsultantTeam/uploadTeamImg', addressOf),
  /** Asks the company to set up a team; `content` is a remark. */
  createConsultantTeamReservation: endpoint.postNew<{ content: string }, void>(
    '/MyHome/createConsultantTeamReservation',
  ),
  /** Whether the counselor may see the patients of the team. */
  showTeamPatient: endpoint.getNew<void, boolean>('/ConsultantTeam/showTeamPatient', flagOf),
  /** Whether the counselor administers the team, and so sees what it brings in. */
  showWorkIncome: endpoint.getNew<void, boolean>('/ConsultantTeam/showWorkIncome', flagOf),
  getTeamWorkLoad: endpoint.getNew<void, TeamWorkload>('/ConsultantTeam/getTeamWorkLoad', (answer) =>
    texts(rowOf(answer), 'history_workload', 'workload_wallet'),
  ),
  getTeamIncome: endpoint.getNew<{ teamid: number }, TeamIncomeSummary>('/ConsultantTeam/getTeamIncome', (answer) =>
    texts(rowOf(answer), 'WithdrawRatio', 'ManagerAllTeam', 'MemberAllWorkloadTeam'),
  ),

  getMyTeamMembers: endpoint.getNew<{ teamid: number }, TeamMember[]>('/ConsultantTeam/getMyTeamMembers', readMembers),
}

declare module '@/common/events' {
  interface AppEvents {
    /** Name, introduction or picture of the counselor's team were changed. */
    GROUPINFO_UPDATE: NoPayload
  }
}
