import { glucoseEndpoints } from '@/api/glucose'
import { userInfo } from '@/api/userInfo'
import { payEndpoints } from '@/api/shopPay'
import { getShop, postShop } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'

interface Change {
  isChangeOrderProduct?: boolean
  changeOrderProductMsg?: string
}

/** What the shop tells of an order that has just been paid. Each part that cannot be loaded is left out. */
export function useOrderResult(orderId: string, { isChangeOrderProduct, changeOrderProductMsg }: Change) {
  const screen = useScreen()
  const order = useLoaded(() => postShop(userInfo.orderDetail, { orderId }), { renewed: true })
  /** Coupons that came with it. */
  const gifts = useLoaded(() => getShop(payEndpoints.GetOrderGiveCoupon, { orderId }))
  const isSubscribe = useLoaded(async () => !!(await postShop(glucoseEndpoints.GetWeChatIsSubscribe))[0]?.IsSubscribe)

  async function tellChange(): Promise<void> {
    const endTurn = await screen.takeTurn()
    await screen.showModal({ title: '温馨提示', content: changeOrderProductMsg, showCancel: false })
    endTurn()
  }
  if (isChangeOrderProduct) void tellChange()

  return { order, gifts, isSubscribe }
}
