/*
 * Serves the patient's own monthly rewards, which are settled as part of the request, and a fixed
 * list of sample winners that needs no patient.
 */
import { glucoseTalentEndpoints } from '@/api/glucoseTalent'
import type { LocalServers } from '../core/localServers'
import { rewardsOf } from './data'

/** The monthly rewards for glucose control. */
export default function glucoseTalent({ main }: LocalServers) {
  main.patients.on(glucoseTalentEndpoints.GetUserActivityReward, (_, patient) => rewardsOf(patient))
  main.anyone.on(glucoseTalentEndpoints.GetActivityRewardMessage, () => [
    { name: '陈**', RewardText: '10元通用优惠券' },
    { name: '糖友老李', RewardText: '禾点500' },
    { name: '王**', RewardText: '50元试纸代金券' },
    { name: '小帆', RewardText: '20元试纸代金券' },
  ])
}
