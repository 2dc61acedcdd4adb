import { shallowRef } from 'vue'
import type { GroupFound } from '@/api/groupActivity'
import { onEvent } from '@/common/events'

/** Whose group the next order joins; `GroupFoundId` is 0 for a group of the buyer's own. */
export function useJoinedGroup(groupFoundId: number) {
  /** If the page was opened for a group, only its id is known. */
  const group = shallowRef<Pick<GroupFound, 'GroupFoundId'> & Partial<GroupFound>>({ GroupFoundId: groupFoundId })
  /** All groups that can be joined now; undefined until they are known. */
  const waiting = shallowRef<readonly GroupFound[]>()

  function startGroup(): void {
    group.value = { GroupFoundId: 0 }
  }
  /** A group that was chosen from the list may be full or over by now. */
  function leaveIfGone(): void {
    const { GroupFoundId, FollowPhoto } = group.value
    if (FollowPhoto && !waiting.value?.some((other) => other.GroupFoundId === GroupFoundId)) startGroup()
  }

  onEvent('PaySuccess', startGroup) // the buyer has joined the group by now
  return { group, waiting, startGroup, leaveIfGone }
}
