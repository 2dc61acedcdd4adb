/*
 * Decides how far a user is towards the sign-in award and hands it out once. The period belongs to
 * the world and the claim to the user, while the signed days come from the sign-in data.
 */
import { awardIsReady } from '@/api/yearSign'
import { refusalCode, refuse } from '../core/refuse'
import { couponsOf, giveCoupon } from '../shopCoupon/data'
import { signedDaysOf, signDay } from '../sign/data'
import { perOwner, perWorld } from '../world/collections'
import { type User, worldOf } from '../world/users'

/** Users who sign in on `daysNeeded` days between `first` and `last` get a coupon. */
export const activityOf = perWorld((world) => ({
  first: signDay(world.now(), 35),
  last: signDay(world.now(), -25),
  daysNeeded: 30,
}))
const awardId = 5209

const claimOf = perOwner((_user: User) => ({ isMade: false }))

export function signedIn(user: User): number {
  const { first, last, daysNeeded } = activityOf(worldOf(user))
  // Both end days count, and the result stops at the goal: 34 signed days of 30 needed give 30.
  return Math.min(daysNeeded, [...signedDaysOf(user)].filter((day) => day >= first && day <= last).length)
}

/** 1 still too few days, 2 ready to be claimed, 3 claimed. */
export function awardStateOf(user: User): number {
  // Checked first, because the days still suffice after a claim.
  if (claimOf(user).isMade) return 3
  return signedIn(user) >= activityOf(worldOf(user)).daysNeeded ? awardIsReady : 1
}

export function claimAward(user: User): void {
  // Turns down both too few days and a second claim.
  if (awardStateOf(user) !== awardIsReady) refuse(refusalCode.refused, '暂无可领取的奖励')
  const coupon = couponsOf(worldOf(user)).find(({ id }) => id === awardId)
  if (coupon) giveCoupon(user, coupon)
  claimOf(user).isMade = true
}
