/*
 * Builds, per user, the kinds of messages they can be sent, with a switch for each channel; role
 * '1' gets one list and everybody else another.
 */
import type { MessageSubscription, SubscriptionChannel } from '@/api/subscription'
import { perOwner } from '../world/collections'
import type { User } from '../world/users'

/**
 * `on` holds the ids of the channels that start switched on: `[2]` gives `sub` false, true, false.
 */
const message = (id: number, name: string, on: readonly SubscriptionChannel['id'][]): MessageSubscription => ({
  id,
  name,
  ways: (
    [
      [1, '系统通知'],
      [2, '站内消息'],
      [3, '微信通知'],
    ] as const
  ).map(([channel, title]) => ({
    id: channel,
    name: title,
    sub: on.includes(channel),
  })),
})

/** What the servers send messages about, and in which ways. */
export const subscriptionsOf = perOwner((user: User) =>
  user.role === '1'
    ? [message(1, '血糖危急值提醒', [1, 2]), message(2, '患者测糖提醒', [2]), message(3, '患者留言提醒', [1, 2])]
    : [message(2, '测血糖提醒', [1, 2]), message(3, '咨询师留言提醒', [1, 2]), message(4, '控糖方案变更提醒', [1])],
)
