/*
 * Decides which patients belong to each group that is worked out and not put together by hand. The
 * table is keyed by a number, and a rule is applied in two steps: holds takes the counselor and
 * prepares what is the same for all patients, then the function it returns is asked about one
 * patient after another. Membership is not stored here but follows from readings, plans, orders
 * and care records.
 */
import { type GlucoseLevel, levelOf } from '@/api/glucoseRules'
import { unreadReadings } from '../glucose/unread'
import { meterOf } from '../glucoseMeter/data'
import { isAlarming } from '../noticeSetting/data'
import { ordersOf } from '../shopOrder/data'
import { testPlanOf } from '../sugarPlan/data'
import { dayText, daysBefore, mondayOf } from '../world/times'
import { type Counselor, type Patient, worldOf } from '../world/users'
import { careOf } from './care'
import { latestPressures, latestReadings, patientsWithNews } from './data'
import { marksOfWeek, type WeeksAgo } from './weeks'

/** A subset of a counselor's patients that the server works out. */
interface Subset {
  name: string
  /** Its title in the group filter; without one it is not offered there. */
  section?: string
  /**
   * Call the outer function once per counselor and reuse its result for the whole panel; otherwise
   * the work of 21, 8 and 15 is repeated for each patient. That result is a snapshot and goes
   * stale when time or messages move on.
   */
  holds: (counselor: Counselor) => (patient: Patient) => boolean
}

/**
 * Judges by the first of the latest readings alone. The level can be undefined, and such a patient
 * is in neither 1 nor 2.
 */
const glucoseLevel = (patient: Patient) => levelOf(latestReadings(patient)[0]?.xtgd ?? '')

/**
 * Fits a rule that does not depend on the counselor into the two steps of holds.
 */
const each =
  (holds: (patient: Patient) => boolean): Subset['holds'] =>
  () =>
    holds

/** Who has measured in that week. With a mark, at least one of the readings has to have it. */
const measured =
  (kind: keyof typeof marksOfWeek, weeksAgo: WeeksAgo, mark?: GlucoseLevel): Subset['holds'] =>
  () =>
  (patient) => {
    // There is one mark per reading, so the subsets overlap: a patient with the marks high and low
    // is in 6 and in 7.
    const marks = marksOfWeek[kind](patient, weeksAgo)
    return mark ? marks.includes(mark) : !!marks.length
  }

/**
 * A plan counts only if some time limit in the second part of testPlanOf has a truthy Value. 11
 * uses this test and 12 its negation, so a patient is in exactly one of the two.
 */
const isToTest = (patient: Patient) =>
  testPlanOf(patient)[1].some(({ TimeLimits }) => TimeLimits.some(({ Value }) => Value))

const joinedSince =
  (firstDay: (now: Date) => Date): Subset['holds'] =>
  (counselor) => {
    // Both sides are compared as text, so joinedAt must have the same form as the result of
    // dayText. The first day itself counts.
    const first = dayText(firstDay(worldOf(counselor).now()))
    return (patient) => careOf(patient).joinedAt >= first
  }

/**
 * Look subsets up by key, not by name: 11 and 34 share a name. A loop over this object runs in
 * ascending order of the keys, not in the order written here.
 */
export const subsets: Readonly<Record<number, Subset>> = {
  0: { name: '危机值患者', holds: (counselor) => (patient) => isAlarming(latestReadings(patient)[0], counselor) },
  21: {
    name: '未读留言患者',
    holds: (counselor) => {
      // Collected once per counselor, so that each patient then costs a single lookup.
      const writers = patientsWithNews(counselor)
      return ({ id }) => writers.has(id)
    },
  },
  18: { name: '未读血糖患者', holds: (counselor) => (patient) => unreadReadings(patient, counselor) > 0 },
  1: { name: '未达标患者', section: '血糖', holds: each((patient) => /high|low/.test(glucoseLevel(patient) ?? '')) },
  2: { name: '达标患者', section: '血糖', holds: each((patient) => glucoseLevel(patient) === 'normal') },
  6: { name: '低血糖', section: '血糖', holds: measured('glucose', 0, 'low') },
  7: { name: '高血糖', section: '血糖', holds: measured('glucose', 0, 'high') },
  27: { name: '正常血糖发生人数', holds: measured('glucose', 0, 'normal') },
  36: { name: '高血压人数', section: '血压', holds: measured('pressure', 0, 'high') },
  37: { name: '低血压人数', section: '血压', holds: measured('pressure', 0, 'low') },
  38: { name: '正常血压人数', section: '血压', holds: measured('pressure', 0, 'normal') },
  11: { name: '本周计划检测', section: '检测', holds: each(isToTest) },
  12: { name: '未定制方案', section: '检测', holds: each((patient) => !isToTest(patient)) },
  13: { name: '患者实际检测', section: '检测', holds: measured('glucose', 0) },
  14: { name: '上周检测', section: '检测', holds: measured('glucose', 1) },
  34: { name: '本周计划检测', holds: each((patient) => !!latestPressures(patient).length) },
  35: { name: '患者实际检测', holds: measured('pressure', 0) },
  33: { name: '上周检测', holds: measured('pressure', 1) },
  5: { name: '总管理患者', section: '患者', holds: each(() => true) },
  8: { name: '本周新增', section: '患者', holds: joinedSince(mondayOf) },
  15: { name: '新加入患者', holds: joinedSince((now) => daysBefore(now, 29)) },
  9: { name: '已绑定血糖仪', section: '患者', holds: each((patient) => !!meterOf(patient)) },
  10: { name: '有数据上传', section: '患者', holds: each((patient) => !!latestReadings(patient).length) },
  17: { name: '产生订单', section: '患者', holds: each((patient) => ordersOf(patient).length > 0) },
}
