import { endpoint } from '@/common/endpoint'
import { type BbsuserId, bbsuserId, type UserId, userId } from '@/common/ids'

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

/** Teams of counselors. */
export const teamEndpoints = {
  /** Empty for a counselor without a team. */
  getUserTeam: endpoint.getNew<void, CounselorTeam | null>('/ConsultantTeam/getUserTeam'),
  /** Whether the counselor may see the patients of the team. */
  showTeamPatient: endpoint.getNew<void, boolean>('/ConsultantTeam/showTeamPatient'),
}

declare module '@/common/events' {
  interface AppEvents {
    /** Name, introduction or picture of the counselor's team were changed. */
    GROUPINFO_UPDATE: NoPayload
    /** The counselor has asked for workload money. */
    EVENT_WORKLOAD_CHANGE: NoPayload
  }
}
