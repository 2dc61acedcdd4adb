import type { TaskCompletion } from '@/api/task'
import { isSigned, signPoints } from '../sign/data'
import { movePoints } from '../shopPoints/data'
import { addDailyWork } from '../workload/data'
import { perOwner } from '../world/collections'
import { dayText } from '../world/times'
import { type User, worldOf } from '../world/users'
import { type Group, groupsFor, type Task } from './tasks'

/**
 * The tasks that have been rewarded, daily ones with their day. What the sample data has done already counts as
 * rewarded.
 */
const rewardsOf = perOwner((user: User) => ({
  given: new Set(doneTasks(user).map(({ key }) => key)),
  news: [] as TaskCompletion[],
}))

const keyOf = (user: User, { isDaily }: Group, { id }: Task): string =>
  isDaily ? `${id} ${dayText(worldOf(user).now())}` : String(id)

const tasksOf = (user: User) =>
  groupsFor(user).flatMap((group) => group.tasks.map((task) => ({ group, task, key: keyOf(user, group, task) })))

const doneTasks = (user: User) => tasksOf(user).filter(({ task }) => task.isDone(user))

/** Rewards the tasks that the user has done since the last request. */
export function settleTasks(user: User): void {
  const { given, news } = rewardsOf(user)
  for (const { key, group, task } of doneTasks(user)) {
    if (given.has(key)) continue
    given.add(key)
    if (group.bringsWorkload && user.role === '1') addDailyWork(user, task.reward)
    else movePoints(user, task.name, task.reward)
    news.push({ name: task.name, rewardMessage: rewardText(group, task) })
  }
}

export const rewardText = ({ bringsWorkload }: Group, { reward }: Task): string =>
  bringsWorkload ? `工作量${reward}` : `禾点${reward}`

/** Rewards of which the user has not been told yet. */
export function takeNews(user: User): TaskCompletion[] {
  settleTasks(user)
  return rewardsOf(user).news.splice(0)
}

export const isRewarded = (user: User, group: Group, task: Task): boolean =>
  rewardsOf(user).given.has(keyOf(user, group, task))

const toEarn = (user: User, isWanted: (group: Group) => boolean): number => {
  settleTasks(user)
  return tasksOf(user)
    .filter(({ group, key }) => isWanted(group) && !rewardsOf(user).given.has(key))
    .reduce((sum, { task }) => sum + task.reward, 0)
}

/** 禾点 that today can still bring. */
export const pointsToEarn = (user: User): number =>
  (isSigned(user) ? 0 : signPoints(user)) + toEarn(user, ({ bringsWorkload }) => !bringsWorkload)

export const workloadToEarn = (user: User): number => toEarn(user, ({ bringsWorkload }) => !!bringsWorkload)
