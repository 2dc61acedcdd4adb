import { meterOf } from '../glucoseMeter/data'
import { careOf } from '../patientGroup/care'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { type Counselor, isNew, type Patient, worldOf } from '../world/users'

export interface Work {
  title: string
  count_workload: number
  created_at: string
  actionid: number
  /** The patient who has brought it in; absent for the counselor's own work. */
  patient?: Patient
}

/** The first digit of an action's id is its category, the last one its place there. */
const actions = {
  11: ['患者上传血糖', 1],
  12: ['随访问卷', 5],
  13: ['回复患者留言', 2],
  21: ['购买血糖试纸', 10],
  31: ['直播患教', 60],
  61: ['完成每日任务', 3],
  71: ['文章被采用', 30],
} as const
type ActionId = keyof typeof actions

export const orderActionId = 21
export const dailyTaskId = 61

export const categories = [
  { categoryid: 1, title: '患者管理', content: '患者上传血糖、填写问卷，您回复留言' },
  { categoryid: 2, title: '患者订单', content: '患者在商城购买<b>血糖试纸</b>' },
  { categoryid: 3, title: '直播患教', content: '在平台预约并完成直播' },
  { categoryid: 6, title: '任务奖励', content: '完成每日任务' },
  { categoryid: 7, title: '科普投稿', content: '您的文章被平台采用' },
]

export const categoryIdOf = ({ actionid }: Work): number => Math.floor(actionid / 10)

function work(actionid: ActionId, at: Date, patient?: Patient): Work {
  const [title, count_workload] = actions[actionid]
  return { title, count_workload, created_at: timeText(at), actionid, ...(patient && { patient }) }
}

/** Test strips were bought at least so many days ago: the latest sample orders (shopOrder/samples.ts) hold none. */
const stripsDaysAgo = 35

/** What a patient brings in, the latest first. */
export const workloadOf = perOwner((patient: Patient, world): Work[] => {
  if (isNew(patient)) return []
  const random = world.random('workload', patient.id)
  return Array.from({ length: random.whole(3, 26) }, (_, index) => {
    const daysAgo = index * 3 + (patient.id % 3)
    const hasBought = daysAgo > stripsDaysAgo && !!patient.phone && !!meterOf(patient)
    const action = random.pick<ActionId>(hasBought ? [11, 12, 13, orderActionId] : [11, 12, 13])
    return work(action, daysBefore(world.now(), daysAgo, 9, 20), patient)
  }).filter(({ created_at }) => created_at >= careOf(patient).joinedAt && created_at <= timeText(world.now()))
})

/** What a purchase of test strips brings the buyer's counselor. */
export function addOrderWork(patient: Patient): void {
  workloadOf(patient).unshift(work(orderActionId, worldOf(patient).now(), patient))
}

/** What the counselor's own work brings in, over almost two years. */
const ownWorkOf = perOwner((counselor: Counselor, world): Work[] => {
  if (isNew(counselor)) return []
  const random = world.random('own workload', counselor.id)
  const days = Array.from({ length: 80 }, (_, index) => 1 + index * 8 + random.whole(0, 6))
  return days.map((day) =>
    work(random.pick([31, dailyTaskId, dailyTaskId, dailyTaskId, 71]), daysBefore(world.now(), day, 20, 15)),
  )
})

/** What a task has brought a counselor. */
export function addDailyWork(counselor: Counselor, count_workload: number): void {
  ownWorkOf(counselor).unshift({ ...work(dailyTaskId, worldOf(counselor).now()), count_workload })
}

/** All that counts for a counselor, the latest first. */
export const workOf = (counselor: Counselor): Work[] =>
  [...worldOf(counselor).users.patientsOf(counselor).flatMap(workloadOf), ...ownWorkOf(counselor)].sort((one, other) =>
    one.created_at < other.created_at ? 1 : -1,
  )

export const sumOf = (works: readonly Work[]): number =>
  works.reduce((sum, { count_workload }) => sum + count_workload, 0)

/** "2024-03" */
export const monthOf = ({ created_at }: Work): string => created_at.slice(0, 7)
