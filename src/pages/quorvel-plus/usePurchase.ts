import { checkoutEndpoints, type NewProductOrder } from '@/api/checkout'
import { orderStatus, orderType, type ShopOrderItem } from '@/api/shopOrder'
import { userInfo } from '@/api/userInfo'
import { events } from '@/common/events'
import { postShop } from '@/common/request'
import { isLogin } from '@/common/storage'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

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
      (await latestMemberships()).filter(
        ({ Status, OrderList }) => Status !== orderStatus.closed && OrderList.some((line) => line.proId === proId),
      ),
    idOf: ({ OrderID }) => OrderID,
    earlier: useEarlierIds(async () => (await latestMemberships()).map(({ OrderID }) => OrderID)),
  }
  const changes = useRecordChanges(() => events.emit('OrderStateChange', {}))
  /** Until the pay page stands, another tap leads there, too. */
  let ordered: { productId: number; orderNumber: string } | undefined

  return async (productId: number): Promise<void> => {
    if (ordered?.productId !== productId) {
      const answer = await changes.enter(orderOf(productId), record)
      const orderNumber = typeof answer === 'object' ? (answer as ShopOrderItem).OrderID : String(answer)
      ordered = { productId, orderNumber }
    }
    screen.redirect('/pages/shop/shop-pay/shop-pay', {
      orderNumber: ordered.orderNumber,
      productType: 'normal',
      useScoreCost: 0,
      action: 'quorvel-plus',
    })
  }
}
