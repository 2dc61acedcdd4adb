/*
 * Answers the counters of the tab and decides which of them show a red dot. Counts are worked out
 * anew for each request, and the numbers already seen are kept per user; a dot shows while the
 * count is above the seen one.
 */
import { type IconState, myCountEndpoints } from '@/api/myCounts'
import { communityCountsOf } from '../community/data'
import type { LocalServers } from '../core/localServers'
import { markSeen, unreadReadings } from '../glucose/unread'
import { chatsOf, unreadCount } from '../hub/chats'
import { poolOf } from '../withdrawal/data'
import { isNew, type User } from '../world/users'
import { seenCountsOf } from './data'

/** What the 我的 tab counts. */
export default function myCounts({ newApi, world }: LocalServers) {
  function countersOf(user: User): Omit<IconState, 'remind'>[] {
    const unreadChats = { id: 2, key: 'notreadchat', count: unreadCount(chatsOf(world).all, user) }
    if (user.role === '1') {
      const workload = { id: 1, key: 'workloadCount', count: poolOf(user, 1).workload }
      return isNew(user) ? [unreadChats] : [workload, unreadChats]
    }
    return [{ id: 3, key: 'notreadsugar', count: unreadReadings(user, user) }, unreadChats]
  }

  newApi.onGet(myCountEndpoints.getIconState, (_, user) => {
    const seen = seenCountsOf(user)
    return countersOf(user).map((counter) => {
      // The seen number comes down with the count: seen 5 and count 2 stores 2, so a later 3
      // reminds again instead of hiding below 5.
      const known = Math.min(seen.get(counter.id) ?? 0, counter.count)
      seen.set(counter.id, known)
      return { ...counter, remind: counter.count > known }
    })
  })
  newApi.on(myCountEndpoints.setIconState, ({ id }, user) => {
    const counter = countersOf(user).find((candidate) => candidate.id === id)
    // A patient's readings are marked themselves, so their entry in the map stays 0 and any unread
    // one shows the dot. An id without a counter changes nothing.
    if (counter?.key === 'notreadsugar' && user.role === '3') markSeen(user, user)
    else if (counter) seenCountsOf(user).set(id, counter.count)
  })

  newApi.onGet(myCountEndpoints.getCommunityCount, (_, user) => communityCountsOf(user))
}
