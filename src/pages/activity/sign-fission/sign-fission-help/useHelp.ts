import { ref } from 'vue'
import { signFissionEndpoints } from '@/api/signFission'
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
  const { loaded, info, change, signIn } = useFissionInfo(() => get(signFissionEndpoints.speed, { id }))
  /** Set once the help has worked. `gain` is missing if no answer told how many sign-ins were won. */
  const success = ref<{ gain?: number }>()

  const [helpFriendSign] = useAction(async () => {
    await untilLogin()
    if (sameId(getbbsUserId(), id)) return toast.show('自己不能帮自己签到')
    if (!info.value) await loaded.reload() // the server cannot tell for a guest whether they have helped today
    const before = info.value
    if (!before) return
    if (before.is_speed) return toast.show('今日已经签到')
    const help = () => post(signFissionEndpoints.setSpeed, { id })
    const gain = await loading.show(
      '签到中',
      signIn(help, ({ is_speed }) => is_speed),
    )
    if (gain !== undefined) change(before, withHelp(before, gain))
    success.value = { gain }
  })

  return { loaded, info, success, helpFriendSign }
}
