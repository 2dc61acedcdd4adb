import { computed, ref } from 'vue'
import { signEndpoints } from '@/api/sign'
import { taskEndpoints } from '@/api/task'
import { umaAppMyEvent, umaSignAndTaskEvent } from '@/common/analytics/eventTables'
import { events, onEvent } from '@/common/events'
import { isNotDone } from '@/common/failure'
import * as loading from '@/common/loading'
import { untilLogin } from '@/common/loginUtil'
import { makeSure } from '@/common/makeSure'
import { post } from '@/common/request'
import { isLogin } from '@/common/storage'
import { useAction } from '@/mixin/useAction'
import { useHubNews } from '@/mixin/useHubNews'
import { useLoaded } from '@/mixin/useLoaded'
import { useServerDay } from '@/mixin/useToday'
import { trigger } from '@/nativeplugins/dataEventPlugin'

/**
 * Signing in for the day, which brings 禾点 once a day. `onSigned` gets their number. It is undefined if the answer was
 * lost and only a later look has shown that the sign-in worked.
 */
export function useSignIn(onSigned: (points: number | undefined) => void) {
  const day = useServerDay()
  /** The last day for which a sign-in was reported while this screen was there. */
  const signedDay = ref('')
  const status = useLoaded(async () => isLogin() && (await post(signEndpoints.CheckUserSignedStatus)), {
    of: () => day.value,
  })
  /** Undefined until it is known. */
  const isSigned = computed(() => signedDay.value === day.value || status.data)

  const [signIn] = useAction(async () => {
    if (!isLogin()) {
      await untilLogin()
      if (!(await status.reload()) || isSigned.value) return
    }
    const today = day.value
    const points = await loading.show('签到中', send)
    events.emit('SignInSuccess', { day: today })
    trigger(umaAppMyEvent.event_me_sign)
    onSigned(points)
  })

  async function send(): Promise<number | undefined> {
    const sending = post(signEndpoints.UserSigned)
    trigger(umaSignAndTaskEvent.clickSign)
    const isDone = async () => (await status.reload()) && status.data
    const points = await makeSure(() => sending, isDone).catch((failure: unknown) => {
      if (isNotDone(failure)) void status.reload() // they may have signed in on another phone
      throw failure
    })
    return points === true
      ? post(taskEndpoints.GetTodayUserSignedIntegral, undefined, { quiet: true }).catch(() => undefined)
      : points
  }

  useHubNews([status]) // loads the status again if it failed without a network
  onEvent('SignInSuccess', (news) => {
    signedDay.value = news.day
  })

  return { day, status, isSigned, signIn }
}
