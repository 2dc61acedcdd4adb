import { orderType } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { events, onEvent } from '@/common/events'
import { postShop } from '@/common/request'
import { refreshToken } from '@/common/token'
import { usePayment } from '@/components/pages/shop/usePayment'
import { onShow, useScreen } from '@/platform/page'

/**
 * Congratulates whoever comes from the payment of a membership, once the shop has confirmed it. The shop may hear of a payment
 * later than the app, or the user has left while it was unclear.
 */
export function useCongratulation(orderId: string, onClosed: () => void): void {
  const screen = useScreen()

  async function askShop(): Promise<boolean> {
    const [{ OrderType, PayStatus }] = (await postShop(userInfo.orderDetail, { orderId })).order
    return OrderType === orderType.membership && PayStatus === 1
  }
  async function congratulate(): Promise<void> {
    events.emit('OPEN_QUORVELPLUS_SUCCESS', {})
    refreshToken()
    await screen.showModal({ title: '', content: '恭喜您购买沃岚PLUS会员成功', showCancel: false })
    onClosed()
  }

  const payment = usePayment(orderId, { askShop, onPaid: () => void congratulate() })
  const look = () => void payment.findPayment()
  onShow(look)
  onEvent('PaySuccess', look) // the answer to a payment may come after its page was left
}
