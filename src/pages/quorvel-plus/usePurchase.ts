import { checkoutEndpoints, type NewProductOrder } from '@/api/checkout'
import { orderStatus, orderType, type ShopOrderItem } from '@/api/shopOrder'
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
    const doubtful = await loading.show('加载中', orderPerhapsPaid())
    if (doubtful) {
      const isOther = doubtful.Status === orderStatus.unpaid && !isOf(productId, doubtful)
      if (!isOther) return toPayment(doubtful.OrderID)
      if (!(await wantsBoth(screen))) return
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

/** A membership whose payment has been begun and has no end yet: its own page finds out, where a new order would be paid, too. */
async function orderPerhapsPaid(): Promise<ShopOrderItem | undefined> {
  const inDoubt = ordersInDoubt()
  if (!inDoubt.length) return undefined
  const orders = await latestMemberships()
  return orders.find(({ OrderID, Status }) => inDoubt.includes(OrderID) && Status !== orderStatus.closed)
}

const isOf = (productId: number, { OrderList }: ShopOrderItem): boolean =>
  OrderList.some(({ proId }) => proId === productId)

const wantsBoth = (screen: ScreenHandle): Promise<boolean> =>
  screen.showModal({
    title: '上一次支付还没有结果',
    content: '如果您已经付款，请不要重复购买。确定没有付款，要购买另一种会员吗？',
    confirmText: '继续购买',
    danger: true,
  })
