import { endpoint } from '@/common/endpoint'
import { numbers, rowsOf, texts } from './answers'

/** A reward of the month for measuring often enough or staying on target. */
export interface GlucoseTalentReward {
  ID: number
  /** The condition. For `rateAndCount` it has two parts with a comma between, the rate first. */
  RewardName: string
  /** See `conditions`. */
  ParamType: number
  /** The target. For `rateAndCount` both, joined by ",". */
  ParamData: string
  /** What the user has reached, in the same form. */
  CurrentData: string
  /** See `rewardTypes`. */
  RewardType: number
  RewardText: string
  RewardImage: string
  /** 1 once the reward has been given. */
  Complete: number
}

/** `ParamType`: readings of the month, per cent of them on target, or both. */
export const conditions = { count: 1, rate: 2, rateAndCount: 3 } as const
export const rewardTypes = { points: 1, coupon: 2 } as const

const withPlainCommas = (text: string): string => text.replaceAll('，', ',')

/** The monthly rewards for glucose control. */
export const glucoseTalentEndpoints = {
  GetUserActivityReward: endpoint.post<void, GlucoseTalentReward[]>('/PatientGlucose/GetUserActivityReward', (answer) =>
    rowsOf(answer).map((row) => {
      const { RewardName, ParamData, CurrentData, ...about } = texts(
        row,
        'RewardName',
        'ParamData',
        'CurrentData',
        'RewardText',
        'RewardImage',
      )
      return {
        ...numbers(row, 'ID', 'ParamType', 'RewardType', 'Complete'),
        ...about,
        RewardName: withPlainCommas(RewardName),
        ParamData: withPlainCommas(ParamData),
        CurrentData: withPlainCommas(CurrentData),
      }
    }),
  ),
  /** Rewards that other users have got lately. */
  GetActivityRewardMessage: endpoint.post<void, { name: string; RewardText: string }[]>(
    '/PatientGlucose/GetActivityRewardMessage',
    (answer) => rowsOf(answer).map((row) => texts(row, 'name', 'RewardText')),
  ),
}
