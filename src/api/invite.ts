import { endpoint } from '@/common/endpoint'
import { countOf, recordOrNull } from './answers'

interface InviteRule {
  ID: number
}

/** Inviting friends for a gift. */
export const inviteEndpoints = {
  /** The rule that is in force now. */
  GetInviteRule: endpoint.getShop<void, InviteRule | null>('/APIInviterule/GetInviteRule', recordOrNull),
  /** Records one share and answers its id, by which invited users and their orders are counted. */
  InsertInviteLaunch: endpoint.postShop<{ chanel: string; inviteRuleID: number }, number>(
    '/APIInviterule/InsertInviteLaunch',
    countOf,
  ),
}
