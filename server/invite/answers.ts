/*
 * Answers the shop's invitation calls from one list of friends per user, cut from the world's
 * patients who have a phone number. Counselors and new users have an empty list. The buyers are
 * filtered from the same list on every call, so the amount earned and the two paged lists agree
 * with each other.
 */
import { inviteEndpoints } from '@/api/invite'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { isNew, type User } from '../world/users'

/** In yuan, for each friend who registers, and for each who also orders. */
const forFriend = 5
const forOrder = 10

/** The friends whom a user has brought into the app, the latest first. Some of them have ordered. */
const friendsOf = perOwner((user: User, world) =>
  isNew(user) || user.role === '1'
    ? []
    : world.users
        .patients()
        .filter(({ phone }) => phone)
        .slice(6, 13)
        .map(({ avatar, phone }, index) => ({
          Photo: avatar,
          RegMobile: phone.replace(/^(...)....(.*)$/, '$1****$2'),
          RegTime: timeText(daysBefore(world.now(), 2 * index + 1, 19, 8)),
          OrderCreateDate: index % 3 === 1 ? timeText(daysBefore(world.now(), 2 * index, 20, 41)) : '',
        })),
)

/** Inviting friends for a gift. */
export default function invite({ shop, world }: LocalServers) {
  // An empty OrderCreateDate marks a friend who has not ordered. With seven friends, those at
  // index 1 and 4 have.
  const buyersOf = (user: User) => friendsOf(user).filter(({ OrderCreateDate }) => OrderCreateDate)

  // The negative count of days reaches ahead, so the invitation began 20 days ago and runs for
  // another 40.
  shop.onGet(inviteEndpoints.GetInviteRule, () => ({
    ID: 71,
    ShareTitle: '我在沃岚糖小帆控糖，送你一份新人礼包',
    ShareIcon: '',
    BeginDate: timeText(daysBefore(world.now(), 20)),
    EndDate: timeText(daysBefore(world.now(), -40)),
  }))
  shop.on(inviteEndpoints.InsertInviteLaunch, () => world.nextId())
  // A buyer counts twice, as a friend and as an orderer: seven friends with two buyers bring 5 × 7
  // + 10 × 2 = 55 yuan.
  shop.onGet(
    inviteEndpoints.GetInviteAmount,
    (_, user) => forFriend * friendsOf(user).length + forOrder * buyersOf(user).length,
  )
  // The total counts the whole list, not the page, so that the app can tell whether more pages
  // follow.
  shop.onGet(inviteEndpoints.GetInviteUserList, ({ currpage, pageSize }, user) => ({
    data: pageOf(friendsOf(user), currpage, pageSize),
    total: friendsOf(user).length,
  }))
  shop.onGet(inviteEndpoints.GetInviteOrderList, ({ currpage, pageSize }, user) => ({
    data: pageOf(buyersOf(user), currpage, pageSize),
    total: buyersOf(user).length,
  }))
}
