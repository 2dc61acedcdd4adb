import type { PlusMembership } from '@/api/membership'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { isNew, type User } from '../world/users'

/** A patient with a profile has paid for a year. */
export const membershipOf = perOwner((user: User, world): { present: PlusMembership | null } => {
  if (user.role === '1' || isNew(user)) return { present: null }
  return {
    present: {
      UserMembershipNid: 8800 + user.id,
      MembershipTypeName: '年卡会员',
      IsExpired: false,
      MembershipStart: dayText(daysBefore(world.now(), 100)),
      MembershipEnd: dayText(daysBefore(world.now(), -265)),
    },
  }
})
