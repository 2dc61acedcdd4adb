import { checkoutEndpoints, type NewProductOrder } from '@/api/checkout'
import { corporatePayId, orderStatus, orderType, type ShopOrderItem } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { postShop } from '@/common/request'
import { isLogin } from '@/common/storage'
import { ordersInDoubt } from '@/components/pages/shop/paymentDoubt'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'
import type { ScreenHandle } from '@/platform/screenHandle'

/** A membership is an ordinary order of one piece, of which nothing is sent. */
const orderOf = (proId: number): NewProductOrder => ({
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

async function latestMemberships(): Promise<ShopOrderItem[]> {
  if (!isLogin()) throw new Error('A guest has no orders')
  const orders = await postShop(userInfo.orderList, { st: '', page: 1 })
  return orders.filter(({ OrderType }) => OrderType === orderType.membership)
}

/** Orders a membership and hands it on to be paid. Where an answer was lost, the next try looks for the order first. */
export function usePurchase() {
  const screen = useScreen()
  const record: NewRecord<NewProductOrder, ShopOrderItem> = {
    send: (order) => postShop(checkoutEndpoints.SubmitOrder, order),
    find: async ({ proId }) =>
      (await latestMemberships()).filter((order) => order.Status !== orderStatus.closed && isOf(proId, order)),
    idOf: ({ OrderID }) => OrderID,
    earlier: useEarlierIds(async () => (await latestMemberships()).map(({ OrderID }) => OrderID)),
  }
  const tellLists = () => events.emit('OrderStateChange', {})
  const changes = useRecordChanges(tellLists)
  /** Until the pay page stands, another tap leads there, too. */
  let ordered: { productId: number; orderNumber: string } | undefined

  async function toPayment(orderNumber: string): Promise<void> {
    const endTurn = await screen.takeTurn() // a message may have led the user elsewhere meanwhile
    screen.redirect('/pages/shop/shop-pay/shop-pay', {
      orderNumber,
      productType: 'normal',
      useScoreCost: 0,
      action: 'quorvel-plus',
    })
    endTurn()
  }

  return async (productId: number): Promise<void> => {
    const { doubtful, awaitsTransfer } = await loading.show('加载中', unsettledOrders())
    if (doubtful) {
      const isOther = doubtful.Status === orderStatus.unpaid && !isOf(productId, doubtful)
      if (!isOther) return toPayment(doubtful.OrderID)
      const question = '如果您已经付款，请不要重复购买。确定没有付款，要购买另一种会员吗？'
      if (!(await wantsAnother(screen, '上一次支付还没有结果', question))) return
    }
    if (awaitsTransfer) {
      const question = '如果您已经转账，请等待到账，不要重复购买。确定要再购买一份会员吗？'
      if (!(await wantsAnother(screen, '上一笔会员订单正在等待对公转账', question))) return
    }
    if (ordered?.productId !== productId) {
      const answer = await loading.show('加载中', changes.enter(orderOf(productId), record))
      const orderNumber = typeof answer === 'object' ? (answer as ShopOrderItem).OrderID : String(answer)
      ordered = { productId, orderNumber }
      tellLists()
    }
    await toPayment(ordered.orderNumber)
  }
}

/** What may be paid already, or will be: a new order would be paid, too. */
async function unsettledOrders() {
  const inDoubt = ordersInDoubt()
  const orders = (await latestMemberships()).filter(({ Status }) => Status !== orderStatus.closed)
  return {
    /** Its payment has been begun and has no end yet; its own page finds out. */
    doubtful: orders.find(({ OrderID }) => inDoubt.includes(OrderID)),
    awaitsTransfer: orders.some(({ PayId, PayStatus }) => PayId === corporatePayId && PayStatus === 0),
  }
}

const isOf = (productId: number, { OrderList }: ShopOrderItem): boolean =>
  OrderList.some(({ proId }) => proId === productId)

const wantsAnother = (screen: ScreenHandle, title: string, content: string): Promise<boolean> =>
  screen.showModal({ title, content, confirmText: '继续购买', danger: true })
