/*
 * Serves the task centre: the groups with their tasks, news of rewards, what can still be earned,
 * and products to spend 禾点 on. Rewards are given late: asking for the list, the news or the points
 * first settles what the user has done by then. Only the reading of an article is reported here,
 * by its page.
 */
import { taskEndpoints, taskJumps, type TaskItem } from '@/api/task'
import { bbsuserId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { findProduct } from '../product/catalogue'
import { coverOf, rangeOf } from '../product/records'
import { dayText } from '../world/times'
import type { User } from '../world/users'
import { isRewarded, pointsToEarn, rewardText, settleTasks, takeNews } from './data'
import { type Group, groupsFor, prizeCategoryOf, readingDaysOf, type Task } from './tasks'

/** Products of which 禾点 can pay a part. */
const recommended = [74, 151, 301, 402]

/** The task centre. */
export default function task({ newApi, shop, app, world }: LocalServers) {
  // Workload is described in words, such as 工作量40, without a picture; 禾点 are a bare number beside
  // the picture of the points.
  const recordOf = (user: User, group: Group, task: Task): TaskItem => {
    const { id, name, rule, button, limit, to } = task
    const [jump, path] = to
    return {
      taskId: id,
      taskName: name,
      total_reward_description: group.bringsWorkload ? rewardText(group, task) : String(task.reward),
      total_reward_img: group.bringsWorkload ? '' : '/local/files/app/img/task/points.png',
      rule,
      go_button_name: isRewarded(user, group, task) ? '已完成' : button,
      isComplete: isRewarded(user, group, task),
      go_page_context_id: jump,
      go_page_path: jump === taskJumps.webPage ? `${path}?reader=${user.id}` : path,
      rewardUpperLimitContent: limit ?? null,
    }
  }

  newApi.onGet(taskEndpoints.tasklist, (_, user) => {
    // Has to come before the rows are built: `isRewarded` only looks at what was given, so a task
    // done just now would still show its button.
    settleTasks(user)
    return groupsFor(user).map((group) => ({
      groupId: group.id,
      groupName: group.name,
      title: group.headline,
      groupPrizeCategory: prizeCategoryOf(group),
      tasks: group.tasks.map((task) => recordOf(user, group, task)),
    }))
  })
  newApi.onGet(taskEndpoints.getTaskCompleteRemind, (_, user) => takeNews(user))
  newApi.onGet(taskEndpoints.countTodayWaitIntegral, (_, user) => pointsToEarn(user))
  // Only the user's own groups are searched, so a patient who asks for group 3 gets an empty text.
  newApi.onGet(
    taskEndpoints.getGroupRule,
    ({ groupid }, user) => groupsFor(user).find(({ id }) => id === Number(groupid))?.rules ?? '',
  )
  shop.anyone.on(taskEndpoints.getRecIntegralProList, () =>
    recommended.flatMap((productId) => {
      const product = findProduct(world, productId)
      // An empty array makes `flatMap` leave the product out.
      if (!product) return []
      const { price } = rangeOf(product)
      return {
        ID: productId,
        Title: product.title,
        Cash: price,
        ProBigImg: coverOf(product),
        PromoLanguage: `禾点可抵：${Math.floor(price)}元`,
      }
    }),
  )

  // The page of the article calls this when it was read to its end.
  app.post('/local/task/read', (context) => {
    // `recordOf` puts this id into the address of the page. An unknown reader is ignored, and a
    // second reading on one day adds nothing to the set.
    const reader = world.users.get(bbsuserId(context.req.query('reader') ?? ''))
    if (reader) readingDaysOf(reader).add(dayText(world.now()))
    return context.json({})
  })
}
