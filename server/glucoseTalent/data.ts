/*
 * Works out which monthly glucose rewards a patient has reached and hands out their prizes. A
 * request for the list settles first: a reward that is reached but not yet recorded is marked as
 * given, and its points or coupon are booked. The record holds keys of month and reward id, so a
 * reward can be earned again in a later month. The entries are then built from the current count
 * and rate together with that record.
 */
import { conditions, type GlucoseTalentReward, rewardTypes } from '@/api/glucoseTalent'
import { readingsOf } from '../glucose/data'
import { couponsOf, giveCoupon } from '../shopCoupon/data'
import { movePoints } from '../shopPoints/data'
import { perOwner } from '../world/collections'
import { dayText } from '../world/times'
import { type Patient, worldOf } from '../world/users'

/** What a patient has to reach in a month: so many readings, and a `rate` of them on target in per cent (0 for any). */
interface Reward {
  id: number
  name: string
  readings: number
  rate: number
  prize: { points: number } | { couponId: number }
  picture: number
}

const rewards: readonly Reward[] = [
  { id: 1, name: '本月上传一次血糖数据', readings: 1, rate: 0, prize: { points: 100 }, picture: 1 },
  { id: 3, name: '血糖达标率达到80%', readings: 0, rate: 80, prize: { points: 500 }, picture: 1 },
  { id: 4, name: '本月血糖检测15次', readings: 15, rate: 0, prize: { couponId: 147 }, picture: 2 },
  { id: 6, name: '本月血糖检测50次', readings: 50, rate: 0, prize: { couponId: 148 }, picture: 3 },
  { id: 7, name: '达标率达到90%，本月检测15次', readings: 15, rate: 90, prize: { couponId: 163 }, picture: 4 },
  { id: 8, name: '本月血糖检测100次', readings: 100, rate: 0, prize: { couponId: 146 }, picture: 5 },
]

const monthOf = (patient: Patient): string => dayText(worldOf(patient).now()).slice(0, 7)

function measured(patient: Patient): { count: number; rate: number } {
  const readings = readingsOf(patient).filter(({ xtsjm }) => xtsjm.startsWith(monthOf(patient)))
  const onTarget = readings.filter(({ xtgd }) => xtgd === 'NORMAL').length
  // A month without readings gives 0 instead of a division by zero. Rounding down means that a
  // target must be met in full: 39 of 49 on target is 79.59%, which counts as 79 and misses 80.
  return { count: readings.length, rate: readings.length ? Math.floor((100 * onTarget) / readings.length) : 0 }
}

function isReached({ readings, rate }: Reward, patient: Patient): boolean {
  const now = measured(patient)
  // Both conditions must hold. Reward 3 names no count, so a single reading on target is enough
  // for it, while reward 7 needs 15 readings and 90%.
  return now.count >= Math.max(1, readings) && now.rate >= rate
}

const keyOf = (patient: Patient, { id }: Reward): string => `${monthOf(patient)} ${id}`

/** The rewards given so far, by month. Those that the sample data had already reached count as given. */
const givenTo = perOwner(
  (patient: Patient) =>
    new Set(rewards.filter((reward) => isReached(reward, patient)).map((reward) => keyOf(patient, reward))),
)

function prizeText(patient: Patient, { prize }: Reward): string {
  if ('points' in prize) return `禾点${prize.points}`
  // An id that the shop's coupons don't contain gives an empty text.
  return couponsOf(worldOf(patient)).find(({ id }) => id === prize.couponId)?.name ?? ''
}

/** Gives the rewards that the patient has reached since the last request. */
function settle(patient: Patient): void {
  const given = givenTo(patient)
  for (const reward of rewards) {
    if (given.has(keyOf(patient, reward)) || !isReached(reward, patient)) continue
    // Without this entry, later requests in the same month would give the prize again.
    given.add(keyOf(patient, reward))
    const { prize } = reward
    // This is false for a points prize and undefined for an unknown coupon id; either way the next
    // line gives nothing.
    const coupon = 'couponId' in prize && couponsOf(worldOf(patient)).find(({ id }) => id === prize.couponId)
    if (coupon) giveCoupon(patient, coupon)
    if ('points' in prize) movePoints(patient, '控糖达人奖励', prize.points)
  }
}

export function rewardsOf(patient: Patient): GlucoseTalentReward[] {
  // Settling has to come first, or a reward reached just now would still be shown as incomplete.
  settle(patient)
  const { count, rate } = measured(patient)
  return rewards.map((reward) => {
    const { id, name, readings, rate: target, prize, picture } = reward
    const isBoth = readings && target
    // Puts the rate before the count. For reward 7 and a patient with 12 readings at 75%,
    // `ParamData` is '90,15' and `CurrentData` is '75,12'. With a single condition just that
    // number is sent, so reward 4 shows '15' and '12'.
    const both = (first: number, second: number) => (isBoth ? `${first},${second}` : String(target ? first : second))
    return {
      ID: id,
      RewardName: name,
      ParamType: isBoth ? conditions.rateAndCount : target ? conditions.rate : conditions.count,
      ParamData: both(target, readings),
      CurrentData: both(rate, count),
      RewardType: 'points' in prize ? rewardTypes.points : rewardTypes.coupon,
      RewardText: prizeText(patient, reward),
      RewardImage: `/local/files/app/img/glucose_talent/reward_${picture}.png`,
      Complete: givenTo(patient).has(keyOf(patient, reward)) ? 1 : 0,
    }
  })
}
