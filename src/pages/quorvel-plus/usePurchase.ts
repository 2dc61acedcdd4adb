import { checkoutEndpoints, type NewProductOrder } from '@/api/checkout'
import type { PlusOpenActivity } from '@/api/membership'
import { corporatePayId, orderStatus, orderType, type ShopOrderItem } from '@/api/shopOrder'
import { orderOffers } from '@/api/shopOrderRules'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { makeSure } from '@/common/makeSure'
import { postShop } from '@/common/request'
import { orderAnswered, sendOrder } from '@/components/pages/shop/ordersUnderWay'
import { findInDoubt } from '@/components/pages/shop/paymentDoubt'
import { useScreen } from '@/platform/page'

const membership = 'membership'

/** A membership is an ordinary order of one piece, of which nothing is sent. */
const membershipOrder = (proId: number): NewProductOrder => ({
  proId,
  buyAmount: 1,
  addressType: 0,
  addressId: 0,
  exchangeType: 1,
  combinaId: 0,
  skuId: '',
  postScript: '',
  property: '',
  couponRecordId: 0,
  payScore: 0,
  platform: 'APP',
  deliverType: 0,
  isExchange: false,
  deliveryTime: '',
  deliveryScopeId: '',
  sellAttrIds: '',
  proCollIds: '',
})

/** The latest orders of memberships that are not closed. */
async function openOrders(): Promise<ShopOrderItem[]> {
  const orders = await postShop(userInfo.orderList, { st: '', page: 1 })
  return orders.filter(({ OrderType, Status }) => OrderType === orderType.membership && Status !== orderStatus.closed)
}

/** Orders a membership and hands it on to be paid. What is ordered already, and can still be paid at this price, is not ordered again. */
export function usePurchase() {
  const screen = useScreen()

  /** `totalCash`: the price that the user has seen. */
  async function toPayment(orderNumber: string, totalCash?: number): Promise<void> {
    const endTurn = await screen.takeTurn() // a message may have led the user elsewhere meanwhile
    screen.redirect('/pages/shop/shop-pay/shop-pay', {
      orderNumber,
      productType: 'normal',
      useScoreCost: 0,
      action: 'quorvel-plus',
      totalCash,
    })
    endTurn()
  }

  const wantsAnother = (title: string, content: string): Promise<boolean> =>
    screen.showModal({ title, content, confirmText: '继续购买', danger: true })

  return async ({ ProductId: productId, BargainPrice, OriginalPrice }: PlusOpenActivity): Promise<void> => {
    const orders = await loading.show('加载中', orderAnswered(membership).then(openOrders))
    if (!screen.isOpen()) return // they may order anew, and would have two
    const doubtful = findInDoubt(orders)
    if (doubtful) {
      const isOther = doubtful.Status === orderStatus.unpaid && !isOf(productId, doubtful)
      if (!isOther) return toPayment(doubtful.OrderID) // its page finds out whether it is paid
      const question = '如果您已经付款，请不要重复购买。确定没有付款，要购买另一种会员吗？'
      if (!(await wantsAnother('上一次支付还没有结果', question))) return
    }
    if (orders.some(({ PayId, PayStatus }) => PayId === corporatePayId && PayStatus === 0)) {
      const question = '如果您已经转账，请等待到账，不要重复购买。确定要再购买一份会员吗？'
      if (!(await wantsAnother('上一笔会员订单正在等待对公转账', question))) return
    }
    const price = Number(BargainPrice < 0 ? OriginalPrice : BargainPrice)
    const unpaid = orders.find(
      (order) => orderOffers(order, 'pay') && isOf(productId, order) && Number(order.TotalCoin) === price,
    )
    await toPayment(unpaid?.OrderID ?? (await loading.show('加载中', submit(productId, orders))), price)
  }
}

/** Gives the number of the new order, also where the answer was lost; `before` are the orders that were there. */
async function submit(productId: number, before: readonly ShopOrderItem[]): Promise<string> {
  const isNew = ({ OrderID }: ShopOrderItem) => !before.some((order) => order.OrderID === OrderID)
  const findNew = async () => (await openOrders()).find((order) => isNew(order) && isOf(productId, order))?.OrderID
  try {
    const send = () => postShop(checkoutEndpoints.SubmitOrder, membershipOrder(productId))
    return String(await sendOrder(membership, makeSure(send, findNew)))
  } finally {
    events.emit('OrderStateChange', {})
  }
}

const isOf = (productId: number, { OrderList }: ShopOrderItem): boolean =>
  OrderList.some(({ proId }) => proId === productId)
