import { shallowRef, watch } from 'vue'
import { hasEnded, isPlayable, liveEndpoints, type LiveRoom } from '@/api/live'
import type { LiveComment } from '@/api/liveFrames'
import { post } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { useTicks } from '@/mixin/useTicks'
import { missedIn, withMissed } from './missed'
import { useLiveLine } from './useLiveLine'

/** How often the app looks whether the lesson has begun, for users who have come too early. */
const lookAgainMs = 30_000

/** A live lesson and what its viewers say. */
export function useLiveRoom(id: LiveRoom['ID']) {
  const comments = shallowRef<readonly LiveComment[]>([])
  let isEarly = false
  const room = useLoaded(() => post(liveEndpoints.RoomDetail, { id }, { quiet: isEarly }))
  const line = useLiveLine({
    comments: (news) => (comments.value = [...comments.value, ...news]),
    again: () => loadComments({ quiet: true }),
  })

  async function loadComments(options?: { quiet: boolean }): Promise<boolean> {
    try {
      const all = await post(liveEndpoints.RoomComment, { id, pageIndex: 1, pageSize: 9999 }, options)
      const missed = missedIn(all, comments.value)
      comments.value = withMissed(comments.value, missed)
      line.settle(missed)
      return true
    } catch (failure) {
      console.warn('What was said before could not be loaded', failure)
      return false
    }
  }

  const endLooking = useTicks(() => void (isEarly && room.reload()), lookAgainMs)

  const stop = watch(
    () => room.data,
    (entered) => {
      if (!entered) return
      isEarly = !isPlayable(entered) && !hasEnded(entered)
      if (isEarly) return
      stop()
      endLooking()
      if (!isPlayable(entered)) return
      void loadComments() // there may be thousands, so new comments do not wait for them
      if (!hasEnded(entered)) line.enter(entered)
    },
  )

  return { room, comments, line }
}
