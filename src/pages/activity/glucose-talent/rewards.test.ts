/*
 * Checks how `goalsOf` turns a reward's texts into figures and percentages, one table row per
 * case.
 */
import { expect, it } from 'vitest'
import { conditions, type GlucoseTalentReward } from '@/api/glucoseTalent'
import { goalsOf } from './rewards'

const { count, rate, rateAndCount } = conditions
const both = '达标率达到90%,本月检测15次'

// Counts above the target are capped: 130 of 15 gives "15/15" and 100. In the last row "95" has no
// second part, so the count falls back to 0, while the rate is capped at "90/90".
it.each<[number, string, string, string, [figure: string, percent: number][]]>([
  [count, '本月检测15次', '15', '12', [['12/15', 80]]],
  [count, '本月检测15次', '15', '130', [['15/15', 100]]],
  [count, '本月检测15次', '15', '', [['--/15', 0]]],
  [rate, '达标率达到80%', '80', '40', [['40/80', 50]]],
  [rateAndCount, both, '90,15', '45,16', [['15/15', 100], ['45/90', 50]]], // prettier-ignore
  [rateAndCount, both, '90,15', '95', [['0/15', 0], ['90/90', 100]]], // prettier-ignore
])('a reward of kind %i for "%s" (%s), with %s so far', (ParamType, RewardName, ParamData, CurrentData, expected) => {
  const goals = goalsOf({ ParamType, RewardName, ParamData, CurrentData } as GlucoseTalentReward)
  expect(goals.map(({ figure, percent }) => [figure, percent])).toEqual(expected)
  expect(goals.map(({ name }) => name)).toEqual(RewardName.split(',').reverse())
})
