import { ref, watch } from 'vue'
import { newSignFission, signFissionEndpoints } from '@/api/signFission'
import { getServerTimeStamp } from '@/common/dateFormat'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { untilLogin } from '@/common/loginUtil'
import { makeSure } from '@/common/makeSure'
import { get, post } from '@/common/request'
import { isLogin } from '@/common/storage'
import * as toast from '@/common/toast'
import { withOwnSignIn } from '@/components/pages/sign-fission/progress'
import { useFissionInfo } from '@/components/pages/sign-fission/useFissionInfo'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { useServerDay } from '@/mixin/useToday'
import { useScreen } from '@/platform/page'

/** A day brings at most 10 sign-ins. Since `moreFrom` the servers may raise that to 20 once the user has signed in. */
const firstMostADay = 10
const moreFrom = '2022/04/25 00:00:00'
const clearlyMore = 20

const client = 'app'
const askInfo = () => get(signFissionEndpoints.xty, { client })

/** The user collects sign-ins, and enough of them bring a coupon. After a login everything loads again by itself. */
export function useSignFission() {
  const screen = useScreen()
  const { loaded, info, change, signIn } = useFissionInfo(async () => (isLogin() ? askInfo() : newSignFission))
  const helps = useLoaded(async () => (isLogin() ? get(signFissionEndpoints.sppedRecord, { page: 1, size: 15 }) : []), {
    renewed: true,
  })
  /** Set while the user is congratulated. `gain` is missing if no answer told how many sign-ins were won. */
  const success = ref<{ gain?: number }>()
  const isMostRaised = ref(false)

  const [mySign] = useAction(async () => {
    if (!isLogin()) return untilLogin()
    if (!info.value) return
    if (info.value.today.is_sign) return toast.show('今日已经签到')
    const before = info.value
    const send = () => post(signFissionEndpoints.sign, { client })
    const gain = await loading.show(
      '签到中',
      signIn(send, ({ today }) => today.is_sign),
    )
    if (gain !== undefined) change(before, withOwnSignIn(before, gain))
    success.value = { gain }
    if (before.today.total === firstMostADay && Date.now() > getServerTimeStamp(moreFrom)) void askForMore()
  })

  async function askForMore(): Promise<void> {
    try {
      const { total } = (await askInfo()).today
      if (info.value) change(info.value, { ...info.value, today: { ...info.value.today, total } })
      isMostRaised.value = total >= clearlyMore
    } catch (failure) {
      console.log('the most that a day can bring', failure)
    }
  }

  const [getSignPrice] = useAction(async () => {
    const before = info.value
    if (!before) return
    const isTaken = async () => (await askInfo()).userprogress.isReward
    await loading.show(
      '领取中',
      makeSure(() => post(signFissionEndpoints.getPrize), isTaken),
    )
    change(before, { ...before, userprogress: { ...before.userprogress, isReward: true } })
    events.emit('COUPON_CHANGE', {})
    const wantsToSee = await screen.showModal({
      title: '提示',
      content: '优惠券领取成功,查看我的优惠券?',
      cancelText: '稍后查看',
      confirmText: '现在查看',
    })
    if (wantsToSee) screen.open('/pages/shop/user/coupon/coupon')
  })

  const reload = () => Promise.all([loaded.reload(), helps.reload()]).then((are) => are.every(Boolean))

  watch(useServerDay(), helps.reload)
  watch(
    () => loaded.data?.userprogress.isComplete,
    (isComplete) => {
      if (isComplete) success.value = {}
    },
  )
  watch(
    () => isMostRaised.value && !success.value,
    (tells) => {
      if (!tells) return
      isMostRaised.value = false
      void screen.showModal({
        title: '为了帮助您快速达成奖励',
        content: '已将您每日签到上限提高到20次',
        showCancel: false,
      })
    },
  )

  return { loaded, info, helps, success, mySign, getSignPrice, reload }
}
