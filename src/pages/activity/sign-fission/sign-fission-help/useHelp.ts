import { ref } from 'vue'
import { signFissionEndpoints } from '@/api/signFission'
import { mayBeDone } from '@/common/failure'
import { type BbsuserId, sameId } from '@/common/ids'
import * as loading from '@/common/loading'
import { untilLogin } from '@/common/loginUtil'
import { get, post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { withHelp } from '@/components/pages/sign-fission/progress'
import { useFissionInfo } from '@/components/pages/sign-fission/useFissionInfo'
import { useAction } from '@/mixin/useAction'

/** The user signs in for a friend, once a day. */
export function useHelp(id: BbsuserId) {
  const askInfo = () => get(signFissionEndpoints.speed, { id })
  const { loaded, info, change } = useFissionInfo(askInfo)
  /** The help has worked; `gain` is unknown where only a later look has shown it. */
  const success = ref<{ gain?: number }>()

  const [helpFriendSign] = useAction(async () => {
    await untilLogin()
    if (sameId(getbbsUserId(), id)) return toast.show('自己不能帮自己签到')
    // To a guest the server could not say whether he has helped today.
    const before = info.value ?? (await askInfo())
    if (before.is_speed) return toast.show('今日已经签到')
    const gain = await loading.show('签到中', help)
    if (gain !== undefined) change(withHelp(before, gain))
    success.value = { gain }
  })

  async function help(): Promise<number | undefined> {
    try {
      return await post(signFissionEndpoints.setSpeed, { id })
    } catch (failure) {
      const now = await askInfo().catch(() => undefined)
      if (now) change(now)
      if (!mayBeDone(failure) || !now?.is_speed) throw failure
      return undefined
    }
  }

  return { loaded, info, success, helpFriendSign }
}
