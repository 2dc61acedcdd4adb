/*
 * Answers the requests to list, create and delete a patient's test reminders. They work on the one
 * array that `remindersOf` keeps for the patient, so a change shows in the next listing.
 */
import { glucosePeriods } from '@/api/glucoseRules'
import { glucoseRemindEndpoints } from '@/api/glucoseRemind'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { followersOf } from '../noticeSetting/data'
import { remindersOf } from './data'

/** When a patient wants to be reminded of a test. */
export default function glucoseRemind({ newApi: { patients }, world }: LocalServers) {
  patients.onGet(glucoseRemindEndpoints.listReminds, (_, patient) => remindersOf(patient))

  patients.on(glucoseRemindEndpoints.createRemind, ({ time, sjd, remark }, patient) => {
    // The time comes as a full date-time on a fixed day, of which just the clock is kept:
    // '2021-01-01 07:30:00' gives '07:30'.
    const [, clock] = /^2021-01-01 (\d\d:\d\d):00$/.exec(time) ?? refuse(refusalCode.refused, '提醒时间不正确')
    if (!glucosePeriods.some(({ name }) => name === sjd)) refuse(refusalCode.refused, '时间段不正确')
    if (!followersOf(world).has(patient)) refuse(refusalCode.refused, '请先关注公众号')
    remindersOf(patient).push({ id: world.nextId(), sugar_time: String(clock), sjd, remark })
  })

  patients.on(glucoseRemindEndpoints.delRemind, ({ id }, patient) => {
    const reminders = remindersOf(patient)
    const index = reminders.findIndex((reminder) => reminder.id === id)
    if (index < 0) refuse(refusalCode.refused, '提醒不存在')
    reminders.splice(index, 1)
  })
}
