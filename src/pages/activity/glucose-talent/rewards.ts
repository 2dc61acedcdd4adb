import { conditions, type GlucoseTalentReward, rewardTypes } from '@/api/glucoseTalent'
import { remote } from '@/common/assetsConfig'
import { noValue } from '@/common/numberFormat'

/** What can be earned, for users without figures of their own. Each row has the picture's number, then the reward. */
const table = [
  [1, 1, '本月上传一次血糖数据', conditions.count, '1', rewardTypes.points, '禾点100'],
  [1, 3, '血糖达标率达到80%', conditions.rate, '80', rewardTypes.points, '禾点500'],
  [2, 4, '本月血糖检测15次', conditions.count, '15', rewardTypes.coupon, '10元通用优惠券'],
  [3, 6, '本月血糖检测50次', conditions.count, '50', rewardTypes.coupon, '20元试纸代金券'],
  [4, 7, '达标率达到90%,本月检测15次', conditions.rateAndCount, '90,15', rewardTypes.coupon, '50元试纸代金券'],
  [5, 8, '本月血糖检测100次', conditions.count, '100', rewardTypes.coupon, '100元试纸代金券'],
] as const

export const defaultRewards: GlucoseTalentReward[] = table.map(
  ([picture, ID, RewardName, ParamType, ParamData, RewardType, RewardText]) => ({
    ID,
    RewardName,
    ParamType,
    ParamData,
    CurrentData: ParamType === conditions.rateAndCount ? '0,0' : '0',
    RewardType,
    RewardText,
    RewardImage: remote(`/app/img/glucose_talent/reward_${picture}.png`),
    Complete: 0,
  }),
)

interface Goal {
  name: string
  /** "12/15". A count above the target shows as the target. */
  figure: string
  percent: number
}

/** What a reward asks for. If that is a rate and a count, the count comes first. */
export function goalsOf({ ParamType, RewardName, ParamData, CurrentData }: GlucoseTalentReward): Goal[] {
  if (ParamType !== conditions.rateAndCount) return [goal(RewardName, CurrentData, ParamData)]
  const [names, current, targets] = [RewardName, CurrentData, ParamData].map((text) => text.split(',')) as [
    string[],
    string[],
    string[],
  ]
  return [1, 0].map((place) => goal(names[place] ?? '', current[place] || '0', targets[place] ?? ''))
}

function goal(name: string, current: string, target: string): Goal {
  const share = (100 * Number(current)) / Number(target)
  return {
    name,
    figure: `${Number(current) > Number(target) ? target : current || noValue}/${target || noValue}`,
    percent: Math.min(100, Math.max(0, share || 0)),
  }
}
