import { levelOf } from '@/api/glucoseRules'
import { unreadReadings } from '../glucose/unread'
import { meterOf } from '../glucoseMeter/data'
import { testPlanOf } from '../sugarPlan/data'
import { dayText, daysBefore } from '../world/times'
import { type Counselor, type Patient, worldOf } from '../world/users'
import { careOf, latestPressures, latestReadings, patientsWithNews } from './data'

/** A subset of a counselor's patients that the server works out. */
interface Subset {
  name: string
  /** Its title in the group filter; without one it is not offered there. */
  section?: string
  holds: (counselor: Counselor) => (patient: Patient) => boolean
}

const glucoseLevel = (patient: Patient) => levelOf(latestReadings(patient)[0]?.xtgd ?? '')
const pressureLevel = (patient: Patient) => latestPressures(patient)[0]?.healthLevel
const isHighPressure = (patient: Patient) => ['mild', 'moderate', 'severe'].includes(pressureLevel(patient) ?? '')

const each =
  (holds: (patient: Patient) => boolean): Subset['holds'] =>
  () =>
    holds

const glucoseTimes = (patient: Patient) => latestReadings(patient).map(({ xtsjm }) => xtsjm)
const pressureTimes = (patient: Patient) => latestPressures(patient).map(({ pressureTime }) => pressureTime)

/** Who has measured from so many days ago on to before another day. */
const measured =
  (timesOf: (patient: Patient) => string[], from: number, before: number): Subset['holds'] =>
  (counselor) => {
    const now = worldOf(counselor).now()
    const [first, end] = [from, before].map((days) => dayText(daysBefore(now, days))) as [string, string]
    return (patient) => timesOf(patient).some((time) => time >= first && time < end)
  }

const isToTest = (patient: Patient) =>
  testPlanOf(patient)[1].some(({ TimeLimits }) => TimeLimits.some(({ Value }) => Value))

const joined =
  (days: number): Subset['holds'] =>
  (counselor) => {
    const first = dayText(daysBefore(worldOf(counselor).now(), days))
    return (patient) => careOf(patient).joinedOn >= first
  }

export const subsets: Readonly<Record<number, Subset>> = {
  0: { name: '危机值患者', holds: each((patient) => !!latestReadings(patient)[0]?.isCrisis) },
  21: {
    name: '未读留言患者',
    holds: (counselor) => {
      const writers = patientsWithNews(counselor)
      return ({ id }) => writers.has(id)
    },
  },
  18: { name: '未读血糖患者', holds: (counselor) => (patient) => unreadReadings(patient, counselor) > 0 },
  1: { name: '未达标患者', section: '血糖', holds: each((patient) => /high|low/.test(glucoseLevel(patient) ?? '')) },
  2: { name: '达标患者', section: '血糖', holds: each((patient) => glucoseLevel(patient) === 'normal') },
  6: { name: '低血糖', section: '血糖', holds: each((patient) => glucoseLevel(patient) === 'low') },
  7: { name: '高血糖', section: '血糖', holds: each((patient) => glucoseLevel(patient) === 'high') },
  27: { name: '正常血糖发生人数', holds: each((patient) => glucoseLevel(patient) === 'normal') },
  36: { name: '高血压人数', section: '血压', holds: each(isHighPressure) },
  37: { name: '低血压人数', section: '血压', holds: each((patient) => pressureLevel(patient) === 'low') },
  38: { name: '正常血压人数', section: '血压', holds: each((patient) => pressureLevel(patient) === 'normal') },
  11: { name: '本周计划检测', section: '检测', holds: each(isToTest) },
  12: { name: '未定制方案', section: '检测', holds: each((patient) => !isToTest(patient)) },
  13: { name: '患者实际检测', section: '检测', holds: measured(glucoseTimes, 6, -1) },
  14: { name: '上周检测', section: '检测', holds: measured(glucoseTimes, 13, 6) },
  34: { name: '本周计划检测', holds: each((patient) => !!latestPressures(patient).length) },
  35: { name: '患者实际检测', holds: measured(pressureTimes, 6, -1) },
  33: { name: '上周检测', holds: measured(pressureTimes, 13, 6) },
  5: { name: '总管理患者', section: '患者', holds: each(() => true) },
  8: { name: '本周新增', section: '患者', holds: joined(6) },
  15: { name: '新加入患者', holds: joined(29) },
  9: { name: '已绑定血糖仪', section: '患者', holds: each((patient) => !!meterOf(patient)) },
  10: { name: '有数据上传', section: '患者', holds: each((patient) => !!latestReadings(patient).length) },
  17: { name: '产生订单', section: '患者', holds: each((patient) => careOf(patient).orders > 0) },
}
