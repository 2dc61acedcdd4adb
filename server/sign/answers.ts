/*
 * Answers the requests about daily sign-in and the points balance. The status, the record of a
 * month, the week and the points to expect all derive from the set behind `signedDaysOf`, which
 * `signIn` extends, so a sign-in shows in each of them at once.
 */
import { signEndpoints } from '@/api/sign'
import { signStates, taskEndpoints } from '@/api/task'
import type { LocalServers } from '../core/localServers'
import { pointsRules } from '../checkout/charges'
import { pointsOf } from '../shopPoints/data'
import { weekdayOf } from '../world/times'
import type { User } from '../world/users'
import { isSigned, signDay, signedDaysOf, signIn, signPoints, streakPrizes } from './data'

/** Signing in for the day. */
export default function sign({ main, world }: LocalServers) {
  main.on(signEndpoints.CheckUserSignedStatus, (_, user) => isSigned(user))
  main.on(signEndpoints.UserSigned, (_, user) => signIn(user))
  main.on(signEndpoints.SignRecord, ({ start }, user) => {
    // The month may come without its zero: "2024-3" gives the prefix "2024-03-", and from
    // "2024-03-05" the slice leaves 5. With no month the prefix ends in "-00-", which matches no
    // day.
    const [year, month = ''] = start.split('-')
    return [...signedDaysOf(user)]
      .filter((day) => day.startsWith(`${year}-${month.padStart(2, '0')}-`))
      .map((day) => Number(day.slice(8)))
  })
  main.anyone.on(signEndpoints.SignRemark, () =>
    Object.entries(streakPrizes).map(([days, points]) => ({ title: `连续签到${days}天`, value: String(points) })),
  )
  main.anyone.on(signEndpoints.SignContent, (_, user) =>
    user?.role === '3'
      ? { title: '控糖达人：测血糖，月月领好礼', link: '/pages/activity/glucose-talent/glucose-talent' }
      : null,
  )

  main.on(taskEndpoints.GetTodayUserSignedIntegral, (_, user) => signPoints(user))
  main.on(taskEndpoints.getUserScore, (_, user) => {
    const integral = pointsOf(user)
    return { integral, showExchange: true, exchange: (integral / pointsRules.forOneYuan).toFixed(2) }
  })
  main.on(taskEndpoints.getWeekSignRecord, (_, user) => ({
    signDays: [...signedDaysOf(user)].filter((day) => day.startsWith(signDay(world.now()).slice(0, 7))).length,
    signWeek: weekOf(user, world.now()),
  }))
}

const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']
const toCome = 3

/**
 * Builds the current week from Monday to Sunday. Days before today show the points of today,
 * because `signPoints` is never asked for a negative distance.
 */
function weekOf(user: User, now: Date) {
  const days = signedDaysOf(user)
  const today = weekdayOf(now)
  return weekdays.map((weekName, weekday) => {
    // On a Wednesday (2), Monday gives -2 and Friday 2. `signDay` counts backwards, hence the
    // changed sign in the next step.
    const daysAhead = weekday - today
    const isDone = days.has(signDay(now, -daysAhead))
    return {
      signState: isDone ? signStates.signed : daysAhead < 0 ? signStates.missed : toCome,
      integral: signPoints(user, Math.max(0, daysAhead)),
      isToday: !daysAhead,
      weekName,
    }
  })
}
