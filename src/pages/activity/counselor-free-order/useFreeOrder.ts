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

/** What may have led here and is of no use afterwards. */
const passed = [
  'pages/login/login/login',
  'pages/login/login-password/login-password',
  'pages/activity/counselor-free-order/counselor-free-refused-popup',
]

/** How far a counselor has come with his free order, and what he can give next. */
export function useFreeOrder() {
  const screen = useScreen()
  /** A patient may have scanned the code that was just shown to him. */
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
