/*
 * Gives two explanation screens their sample parameters; the points to earn are undefined when
 * there is no user.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { pointsToEarn } from '../task/data'

const queries: SampleQueries = {
  '/pages/common/sign/common-sign-explain/common-sign-explain': (user) => ({
    noRewardHedian: user && pointsToEarn(user),
  }),
  '/pages/common/task/task-explain/task-explain': () => ({ groupName: '每日任务' }),
}
export default queries
