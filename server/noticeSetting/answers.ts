/*
 * Answers the settings that decide when a user is told of a reading: limits for alarming values,
 * quiet hours, and whether they follow the WeChat account. The limits and periods are kept per
 * user and changed in place, so every later reader of them sees the change. Requests that name a
 * user number go through checkOwner before anything is read or written.
 */
import { noticeSettingEndpoints } from '@/api/noticeSetting'
import type { BbsuserId, UserId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import type { User } from '../world/users'
import { criticalValuesOf, followersOf, quietHoursOf } from './data'

export default function noticeSetting({ main, newApi, app, world }: LocalServers) {
  newApi.onGet(noticeSettingEndpoints.isSubWx, (_, user) => followersOf(world).has(user))

  // Here the simulated WeChat tells who has followed the account.
  app.post('/local/followers', (context) => {
    // An unknown id is passed over, and the answer is the same.
    const follower = world.users.get((context.env.payload as { bbsUserId: BbsuserId }).bbsUserId)
    if (follower) followersOf(world).add(follower)
    return context.json({})
  })

  main.onGet(noticeSettingEndpoints.GetPatientSugarCrisis, ({ ysbh }, user) => {
    checkOwner(ysbh, user)
    return criticalValuesOf(user)
  })
  main.on(noticeSettingEndpoints.PostPatientSugarCrisis, ({ ysbh, SugarHigh, SugarLow }, user) => {
    checkOwner(ysbh, user)
    // Written as a negated condition so that a missing value or NaN, for which each comparison is
    // false, is refused too. Equal limits are also refused.
    if (!(SugarLow >= 1 && SugarLow < SugarHigh && SugarHigh <= 32)) refuse(refusalCode.refused, '报警值不正确')
    Object.assign(criticalValuesOf(user), { sugarHigh: SugarHigh, sugarLow: SugarLow })
  })

  main.onGet(noticeSettingEndpoints.GetNotDisturb, ({ ysid }, user) => {
    checkOwner(ysid, user)
    return quietHoursOf(user)
  })
  main.on(noticeSettingEndpoints.PostNotDisturb, ({ ysid, startTime, endTime }, user) => {
    checkOwner(ysid, user)
    // Pads the hour, so 6:30:00 becomes 06:30:00. With equal widths, comparing the texts compares
    // the times.
    const [StartTime, EndTime] = [startTime, endTime].map((time) => time.padStart('00:00:00'.length, '0')) as [
      string,
      string,
    ]
    const isTime = [StartTime, EndTime].every((time) => /^([01]\d|2[0-4]):[0-5]\d:00$/.test(time))
    // The pattern lets 24:30:00 through, and the last condition stops it. A period cannot run over
    // midnight: 22:00:00 to 06:00:00 is refused.
    if (!isTime || StartTime >= EndTime || EndTime > '24:00:00') refuse(refusalCode.refused, '免打扰时间不正确')
    quietHoursOf(user).push({ ID: world.nextId(), StartTime, EndTime })
  })
  main.on(noticeSettingEndpoints.DeleteNotDisturb, ({ id }, user) => {
    // The id is JSON text of an array; as strings, 3 and "3" mean the same period.
    const ids = (JSON.parse(id) as unknown[]).map(String)
    const periods = quietHoursOf(user)
    const kept = periods.filter(({ ID }) => !ids.includes(String(ID)))
    // Refuses only if none of the ids matched; unknown ones among known ones are ignored.
    if (kept.length === periods.length) refuse(refusalCode.refused, '免打扰时间已不存在')
    // Refills the same array, because that is the one kept for the user.
    periods.splice(0, Infinity, ...kept)
  })
}

/** Patients without a meter do not know their user number, so they name none. */
function checkOwner(userNumber: UserId | string, user: User): void {
  if (Number(userNumber) && String(userNumber) !== String(user.userNumber))
    refuse(refusalCode.refused, '无权查看该用户的报警值')
}
