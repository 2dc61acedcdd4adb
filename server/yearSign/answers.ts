/*
 * Answers the requests about the sign-in award: its progress, its state and the claim. The
 * handlers keep nothing themselves; a claim is recorded in the user's data, where the next request
 * for the state finds it.
 */
import { yearSignEndpoints } from '@/api/yearSign'
import type { LocalServers } from '../core/localServers'
import { activityOf, awardStateOf, claimAward, signedIn } from './data'

/** A coupon for users who sign in often. */
export default function yearSign({ main, world }: LocalServers) {
  main.onGet(yearSignEndpoints.getAwardProgress, (_, user) => {
    // Read at each request, so a scenario that lowers daysNeeded changes both the text and the
    // total.
    const { first, last, daysNeeded } = activityOf(world)
    return {
      showAcvive: true,
      title: '签到达人赢好礼',
      start: first,
      end: last,
      content: `活动期间累计签到${daysNeeded}天，送20元优惠券`,
      userSign: signedIn(user),
      totalProgress: daysNeeded,
    }
  })
  main.onGet(yearSignEndpoints.getActiveAwardState, (_, user) => awardStateOf(user))
  main.onGet(yearSignEndpoints.getAward, (_, user) => claimAward(user))
}
