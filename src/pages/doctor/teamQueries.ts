import type { CounselorTeam, TeamMember } from '@/api/team'
import type { TeamTreeNode } from '@/api/teamMember'
import type { BbsuserId, UserId } from '@/common/ids'
import { asGiven, flag, json, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** A counselor's team, statistics and tools. */
export const queries = {
  '/pages/doctor/group/doctor-group-info/doctor-group-info': { teamId: number() },
  '/pages/doctor/group/doctor-group-introduce/doctor-group-introduce': { groupInfo: json<CounselorTeam>('teamId') },
  '/pages/doctor/group/doctor-group-member-details/doctor-group-member-details': {
    /** The team's id. */
    tid: number(),
    memberInfo: json<TeamMember>('bbsId'),
  },
  '/pages/doctor/group/doctor-group-member-details-new/doctor-group-member-details-new': {
    tid: number(),
    memberInfo: json<TeamTreeNode>('doc_bbsid'),
  },
  /** The team, as its patients see it. */
  '/pages/doctor/team-info/team-info': { id: number() },
  /** A counselor, as patients see them. */
  '/pages/doctor/doctor-info/doctor-info': {
    id: optional(asGiven<UserId>()),
    docBbsid: optional(asGiven<BbsuserId>()),
  },
  /** The tab to open first. */
  '/pages/doctor/statistics/doctor-patient-statistics/doctor-patient-statistics': {
    index: optional(oneOf(0, 1, 2, 3)),
  },
  '/pages/doctor/medal/medal-wall/medal-wall': {
    userInfo: json<{ headimg?: string; name?: string }>(),
    /** The id of a counselor; without it users see their own medals. */
    bbsid: optional(asGiven<BbsuserId>()),
  },
  '/pages/doctor/medal/medal-detail/medal-detail': { id: number(), bbsid: optional(asGiven<BbsuserId | 0>()) },
  '/pages/doctor/sports/patient-sport-detail/patient-sport-detail': {
    isMe: optional(flag()),
    /** The patient's id at WeChat, which counts the steps. */
    unionid: optional(text()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
