import type { IntegralRecordItem } from '@/api/shopPoints'
import { samplePurchasesOf } from '../shopOrder/samples'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { isNew, type User, worldOf } from '../world/users'

/** The ledger of a user's 禾点, the latest entry first. */
export const pointsLogOf = perOwner((user: User, world): IntegralRecordItem[] => {
  const entryAt = (at: Date, ActionName: string, OperScore: number) => ({
    ActionName,
    OperScore,
    OperTime: timeText(at),
  })
  const entry = (daysAgo: number, name: string, score: number) =>
    entryAt(daysBefore(world.now(), daysAgo, 8, (daysAgo * 7) % 60), name, score)
  if (isNew(user)) return [entry(0, '注册奖励', 20)]

  const random = world.random('points', user.id)
  const everyday = Array.from({ length: 30 }, (_, day) => {
    const [name, score] = random.pick(habits)
    return [
      ...(random.chance(0.6) ? [entry(day + 1, name, score)] : []),
      ...(random.chance(0.8) ? [entry(day + 1, '每日签到', 10)] : []),
    ]
  }).flat()
  return [
    ...everyday,
    ...samplePurchasesOf(user).points.map(({ name, score, at }) => entryAt(at, name, score)),
    entry(60, '去年禾点结转', 100 * random.whole(29, 47)),
  ].sort((one, other) => other.OperTime.localeCompare(one.OperTime))
})

const habits = [
  ['记录血糖', 20],
  ['记录饮食', 10],
  ['分享文章', 30],
] as const

/** How many points a user has: what the ledger adds up to. */
export const pointsOf = (user: User): number => pointsLogOf(user).reduce((sum, { OperScore }) => sum + OperScore, 0)

/** 禾点 that run out at the end of the month. */
export const pointsToEnd = (user: User): number => (isNew(user) ? 0 : Math.min(50, pointsOf(user)))

/** Earned points are above 0, spent ones below. */
export function movePoints(user: User, ActionName: string, OperScore: number): void {
  if (OperScore) pointsLogOf(user).unshift({ ActionName, OperScore, OperTime: timeText(worldOf(user).now()) })
}
