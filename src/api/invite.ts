import { endpoint } from '@/common/endpoint'

export interface InviteRule {
  ID: number
}

/** Inviting friends for a gift (shop API). */
export const inviteEndpoints = {
  /** The rule that is in force now. */
  GetInviteRule: endpoint<void, InviteRule | null>('/APIInviterule/GetInviteRule'),
  /** Records one share and answers its id, by which invited users and their orders are counted. */
  InsertInviteLaunch: endpoint<{ chanel: string; inviteRuleID: number }, number>('/APIInviterule/InsertInviteLaunch'),
}
