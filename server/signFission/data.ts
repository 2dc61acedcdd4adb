import type { HelpRecord } from '@/api/signFission'
import { refusalCode, refuse } from '../core/refuse'
import { couponsOf, giveCoupon } from '../shopCoupon/data'
import { signDay } from '../sign/data'
import { perOwner, perWorld } from '../world/collections'
import { timeText } from '../world/times'
import { type User, worldOf } from '../world/users'

/** How many sign-ins bring a coupon for a glucose meter. */
export const signInsNeeded = 365
/** How many times a sign-in counts: the user's own, and a friend's. */
export const ownWeight = 2
const friendsWeight = 3
const prizeId = 5211

export const activityOf = perWorld(() => ({
  isOver: false,
  /** The most that one day brings, at first and once the user has signed in. */
  mostADay: { before: 10, after: 10 },
}))

interface Collection {
  /** Sign-ins before today, and what each day has brought since. */
  earlier: number
  byDay: Map<string, number>
  ownDays: Set<string>
  /** Who has helped, on which day; the latest first. */
  helps: (HelpRecord & { day: string; helperId: number })[]
  isRewarded: boolean
}

/** What a user has collected; the activity was on in the spring of 2022. */
export const collectionOf = perOwner((user: User, world): Collection => {
  const friends = user === world.users.sample('patient') ? world.users.patients().slice(3, 20) : []
  return {
    earlier: friends.length && 182,
    byDay: new Map(),
    ownDays: new Set(),
    helps: friends.map((friend, index) => {
      const day = `2022-05-${String(28 - index).padStart(2, '0')}`
      return { ...helpFrom(friend, `${day} 20:15:00`, world.nextId()), day, helperId: friend.id }
    }),
    isRewarded: false,
  }
})

const helpFrom = ({ avatar, name }: User, at: string, id: number): HelpRecord => ({
  id,
  speed_user_img: avatar,
  speed_user_name: name,
  created_at: at,
  speed_progress: friendsWeight,
})

const today = (user: User): string => signDay(worldOf(user).now())

export const collectedBy = (user: User): number =>
  [...collectionOf(user).byDay.values()].reduce((sum, count) => sum + count, collectionOf(user).earlier)

export const isSignedToday = (user: User): boolean => collectionOf(user).ownDays.has(today(user))

/** What today has brought, of the most that it can bring. */
export function todayOf(user: User) {
  const { before, after } = activityOf(worldOf(user)).mostADay
  return { current: collectionOf(user).byDay.get(today(user)) ?? 0, total: isSignedToday(user) ? after : before }
}

export const hasHelped = (helper: User, user: User): boolean =>
  collectionOf(user).helps.some(({ helperId, day }) => helperId === helper.id && day === today(helper))

function add(user: User, weight: number): number {
  if (activityOf(worldOf(user)).isOver) refuse(refusalCode.refused, '签到活动已结束')
  const { current, total } = todayOf(user)
  const gain = Math.min(weight, total - current)
  if (gain <= 0) refuse(refusalCode.refused, '今日签到次数已达上限')
  collectionOf(user).byDay.set(today(user), current + gain)
  return gain
}

export function signIn(user: User): number {
  if (isSignedToday(user)) refuse(refusalCode.refused, '今日已经签到')
  const gain = add(user, ownWeight)
  collectionOf(user).ownDays.add(today(user))
  return gain
}

export function help(helper: User, user: User): number {
  if (helper === user) refuse(refusalCode.refused, '自己不能帮自己签到')
  if (hasHelped(helper, user)) refuse(refusalCode.refused, '今日已经签到')
  const gain = add(user, friendsWeight)
  const world = worldOf(user)
  collectionOf(user).helps.unshift({
    ...helpFrom(helper, timeText(world.now()), world.nextId()),
    speed_progress: gain,
    day: today(helper),
    helperId: helper.id,
  })
  return gain
}

export function claimPrize(user: User): void {
  const collection = collectionOf(user)
  if (collectedBy(user) < signInsNeeded) refuse(refusalCode.refused, '签到次数不足，暂不能领取')
  if (collection.isRewarded) refuse(refusalCode.refused, '您已经领取过奖品')
  const coupon = couponsOf(worldOf(user)).find(({ id }) => id === prizeId)
  if (coupon) giveCoupon(user, coupon)
  collection.isRewarded = true
}
