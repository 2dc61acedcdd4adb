import { computed, ref } from 'vue'
import { formatPrice } from '@/api/priceUtil'
import { orderStatus } from '@/api/shopOrder'
import { payEndpoints } from '@/api/shopPay'
import { userInfo } from '@/api/userInfo'
import { onEvent } from '@/common/events'
import { type BbsuserId, sameId } from '@/common/ids'
import * as loading from '@/common/loading'
import { checkLogin } from '@/common/loginUtil'
import { getShop, post, postShop } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { useCampaign } from '@/components/pages/shop/useCampaign'
import { usePayment } from '@/components/pages/shop/usePayment'
import { useLoaded } from '@/mixin/useLoaded'
import type { WeChatPayOrder } from '@/platform/payment'

/** An order that its buyer asks a friend to pay, as either of them sees it. */
export function useFriendPayment(orderId: string, shareUserId: BbsuserId | undefined) {
  const order = useLoaded(() => postShop(userInfo.orderDetail, { orderId }), { renewed: true })
  const sharer = useLoaded(async () => (shareUserId ? post(userInfo.getInfo, { bbsid: shareUserId }) : null))
  const balance = useLoaded(async () => (await postShop(payEndpoints.GetPaymentInfo)).balance, { renewed: true })
  /** What a friend pays while the campaign runs, as a part of 1. */
  const ratio = useCampaign(() => getShop(payEndpoints.GetOrderPayAnotherSet))

  const account = ref(getbbsUserId())
  const isMy = computed(() => sameId(shareUserId, account.value))
  onEvent(['LoginSuccess', 'LoginOut'], () => (account.value = getbbsUserId()))

  /** The order's status, where this screen knows it before the shop says it, such as after a payment. */
  const known = ref<number>()
  const status = computed(() => {
    const told = order.data?.order[0].Status
    return told === orderStatus.unpaid ? (known.value ?? told) : told
  })
  const isNeedPay = computed(() => status.value === orderStatus.unpaid)
  function learn(Status: number): void {
    known.value = Status
    void order.reload()
  }

  /** The price before the discount and after it; of a paid order the amount is what was paid. */
  const discounted = computed(() => {
    const [head] = order.data?.order ?? []
    if (!head || !ratio.value) return undefined
    const { TotalCoin, PayStatus } = head
    return PayStatus === 1
      ? { before: formatPrice(Number(TotalCoin) / ratio.value), after: TotalCoin }
      : { before: TotalCoin, after: formatPrice(Number(TotalCoin) * ratio.value) }
  })

  const payment = usePayment(orderId, {
    askShop: async () => (await postShop(userInfo.orderDetail, { orderId })).order[0].PayStatus === 1,
    onPaid: () => learn(orderStatus.toShip),
    onRefused: () => void order.reload(),
  })
  const asFriend = { orderId, IsPayAnother: 1, platform: 'APP支付' } as const
  /** Whoever has logged in for this may turn out to be the buyer. */
  const forFriends = (pay: () => Promise<unknown>) => () =>
    checkLogin({
      success() {
        account.value = getbbsUserId()
        if (!isMy.value && isNeedPay.value) void payment.startPaying(pay)
      },
    })

  async function wechatOrder(): Promise<WeChatPayOrder> {
    const answer = await loading.show('支付中', postShop(payEndpoints.GetWeChatPayData, asFriend))
    const { timeStamp, nonceStr, package: prepaid, paySign } = answer
    return { timeStamp, nonceStr, package: prepaid, paySign, signType: 'MD5' }
  }
  async function payByBalance(): Promise<void> {
    await payment.learnFrom(loading.show('支付中', postShop(payEndpoints.PayOrder, { ...asFriend, paytype: '1' })))
    payment.confirmPaid()
  }

  return {
    order,
    sharer,
    balance,
    discounted,
    ratio,
    isMy,
    status,
    isNeedPay,
    payment,
    weixinPay: forFriends(() => payment.charge('wxpay', wechatOrder)),
    toBalancePay: forFriends(payByBalance),
    isBusy: payment.isBusy,
    countDownOver: () => learn(orderStatus.closed),
  }
}
