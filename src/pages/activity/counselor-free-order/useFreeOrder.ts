import { freeOrderEndpoints } from '@/api/freeOrder'
import { events, onEvent } from '@/common/events'
import * as loading from '@/common/loading'
import { asUser } from '@/common/loginUtil'
import { get, getStore } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { pageStack } from '@/platform/navigation'
import { onBackPress, useScreen } from '@/platform/page'

/** Screens that may lie below this one. The way back skips them. */
const passed = [
  'pages/login/login/login',
  'pages/login/login-password/login-password',
  'pages/activity/counselor-free-order/counselor-free-refused-popup',
]

/** How far a counselor has come with their free order, and what they can give next. */
export function useFreeOrder() {
  const screen = useScreen()
  /** Loaded again on return: a patient may have scanned the counselor's code meanwhile. */
  const progress = useLoaded(
    asUser(() => get(freeOrderEndpoints.activestep)),
    { renewed: true },
  )

  const [giveCoupon] = useAction(async () => {
    const { CouponRecordId: couponId } = await loading.show('加载中', getStore(freeOrderEndpoints.GetNotUsedCoupon))
    if (couponId) {
      screen.open('/pages/activity/counselor-free-order/counselor-free-patient-list', {
        giveType: 'coupon_100',
        couponId,
      })
    } else {
      toast.show('暂无可赠送的优惠券')
      void progress.reload()
    }
  })

  function back(): void {
    const routes = pageStack().map(({ route }) => route)
    if (routes.includes('pages/my/my/my')) {
      events.emit('CounselorFreeRefusedPopupClose', {})
      screen.open('/pages/index/index/index')
    } else screen.closeRoad(1 + passed.filter((route) => routes.includes(route)).length)
  }

  onEvent('CounselorFreeOrderSelectPatientSuccess', () => void progress.reload())
  onBackPress(() => {
    back()
    return true
  })

  return { progress, giveCoupon, back }
}
