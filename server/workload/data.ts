import type { WorkloadEntry } from '@/api/workload'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import type { Patient } from '../world/users'

const kinds = [
  ['患者上传血糖', 1],
  ['随访问卷', 5],
  ['回复患者留言', 2],
  ['购买血糖试纸', 10],
] as const

/** The latest first. */
export const workloadOf = perOwner((patient: Patient, world): WorkloadEntry[] => {
  const random = world.random('workload', patient.id)
  return Array.from({ length: random.whole(3, 26) }, (_, index) => {
    const [title, count_workload] = random.pick(kinds)
    return { title, count_workload, created_at: timeText(daysBefore(world.now(), index * 3, 9, 20)) }
  })
})
