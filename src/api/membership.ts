import { endpoint } from '@/common/endpoint'
import { flagOf, recordOrNull } from './answers'

export interface PlusMembership {
  UserMembershipNid: string | number
  MembershipTypeName: string
  MembershipStart: string
  MembershipEnd: string
  IsExpired: boolean
}

/** The paid membership. */
export const membershipEndpoints = {
  /** Empty for a user who never had one. */
  getUserPlusMembership: endpoint.getNew<void, PlusMembership | null>(
    '/Membership/getUserPlusMembership',
    recordOrNull,
  ),
  /** Whether this user may buy it. */
  canOpenActivity: endpoint.getNew<void, boolean>('/Membership/canOpenActivity', flagOf),
}

declare module '@/common/events' {
  interface AppEvents {
    /** A membership was paid for. */
    OPEN_QUORVELPLUS_SUCCESS: NoPayload
  }
}
