import { refusalCode, refuse } from '../core/refuse'
import { movePoints, pointsLogOf } from '../shopPoints/data'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { type User, worldOf } from '../world/users'

/** 禾点 of a day, and what the third and the seventh day in a row bring on top; then the count begins anew. */
const everyDay = 10
export const streakPrizes: Readonly<Record<number, number>> = { 3: 5, 7: 20 }
const longestStreak = 7

/** A day of sign-in, such as "2024-03-05"; `days` counts back from `at`. */
export const signDay = (at: Date, days = 0): string => dayText(daysBefore(at, days))

const signEntry = '每日签到'

/** The days on which a user has signed in. Those before today come from the ledger of the 禾点. */
export const signedDaysOf = perOwner(
  (user: User) =>
    new Set(
      pointsLogOf(user)
        .filter(({ ActionName }) => ActionName === signEntry)
        .map(({ OperTime }) => OperTime.slice(0, 10)),
    ),
)

export const isSigned = (user: User): boolean => signedDaysOf(user).has(signDay(worldOf(user).now()))

/** The 禾点 for signing in `daysAhead` days from today, if the user misses no day until then. */
export function signPoints(user: User, daysAhead = 0): number {
  const days = signedDaysOf(user)
  const today = worldOf(user).now()
  let streak = 0
  while (days.has(signDay(today, streak + 1))) streak++
  return everyDay + (streakPrizes[((streak + daysAhead) % longestStreak) + 1] ?? 0)
}

/** Signs the user in for today and gives the 禾点 for it. Refuses a second time. */
export function signIn(user: User): number {
  if (isSigned(user)) refuse(refusalCode.refused, '您今天已经签到过了')
  const points = signPoints(user)
  signedDaysOf(user).add(signDay(worldOf(user).now()))
  movePoints(user, signEntry, everyDay)
  movePoints(user, '连续签到奖励', points - everyDay)
  return points
}
