import { computed } from 'vue'
import { glucoseEndpoints } from '@/api/glucose'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { asUser } from '@/common/loginUtil'
import { makeSure } from '@/common/makeSure'
import { postShop } from '@/common/request'
import { followOfficialAccount } from '@/components/pages/account/followOfficialAccount'
import { couponCardPicture } from '@/components/pages/shop/pictures'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { shareToWeixinFirends } from '@/nativeplugins/youMengSharePlugin'
import { useScreen } from '@/platform/page'
import { giftView } from './gifts'

/** A coupon that its owner gives to a friend, as either of them sees it. `giverId` is 0 where no card has led here. */
export function useCouponGift(couponRecordId: number, giverId: number) {
  const screen = useScreen()
  const ask = async () => (await postShop(userInfo.couponDetail, { couponRecordId, shareUserId: giverId }))[0] ?? null
  const coupon = useLoaded(asUser(ask), { renewed: true })
  const view = computed(() => (coupon.data ? giftView(coupon.data, giverId) : undefined))

  /** Whether the user follows the company's account. Where nobody can say, they count as followers. */
  const follower = useLoaded(
    async () => {
      const [answer] = await postShop(glucoseEndpoints.GetWeChatIsSubscribe)
      return answer ? Number(answer.IsSubscribe) !== 0 : true
    },
    { of: () => coupon.data?.LoginUserId, renewed: true },
  )

  /** Loads the coupon again even after a failure: a friend may have taken it, or its owner taken it back. */
  async function change(request: Promise<unknown>, text: string): Promise<void> {
    try {
      await loading.show(text, request)
    } finally {
      void coupon.reload()
      events.emit('COUPON_CHANGE', {})
    }
  }

  /** The card goes out once the shop lets a friend take the coupon. */
  const [share, isSharing] = useAction(async () => {
    if (!coupon.data) return
    // Without a giver the card would lead the friend to the owner's own page.
    const shareUserId = coupon.data.UserId || coupon.data.LoginUserId
    if (!shareUserId) throw new Error('The shop has not said whose coupon this is')
    await change(postShop(userInfo.shareCoupon, { couponRecordId }), '加载中')
    if (!screen.isOnTop()) return
    shareToWeixinFirends({
      shareInfo: {
        type: 'mini',
        title: '您的好友赠送您一张优惠券',
        content: '',
        picture: couponCardPicture,
        thumb: couponCardPicture,
        miniProgramPath: `/pages/shop/user/coupon/detail?shareUserId=${shareUserId}&couponRecordId=${couponRecordId}`,
      },
      success: () => console.log('shared the coupon'),
      fail: (message) => console.log('not shared the coupon', message),
    })
  })

  async function isReceived(): Promise<boolean> {
    const now = await ask()
    return !!now && giftView(now, giverId).headline === 'received'
  }
  const [take, isTaking] = useAction(async () => {
    if (!coupon.data) return
    const { ID } = coupon.data
    await follower.reload()
    if (follower.data !== false) {
      const receive = () => postShop(userInfo.receiveCoupon, { couponRecordId: ID })
      return change(makeSure(receive, isReceived), '正在领取')
    }
    const isWilling = await screen.showModal({
      title: '提示',
      content: '领取优惠券需要关注沃岚糖小帆公众号',
      confirmText: '去关注',
    })
    if (isWilling) followOfficialAccount()
  })

  return { coupon, view, follower, share, take, isBusy: computed(() => isSharing.value || isTaking.value) }
}
