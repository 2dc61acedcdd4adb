import { orderType, type ShopOrder } from '@/api/shopOrder'
import type { ScreenHandle } from '@/platform/screenHandle'

type Unpaid = Pick<ShopOrder, 'OrderID' | 'OrderType' | 'TotalCoin'>

/** A paid membership begins on its own page. */
export const payOrder = (screen: ScreenHandle, { OrderID, OrderType, TotalCoin }: Unpaid) =>
  screen.open('/pages/shop/shop-pay/shop-pay', {
    orderNumber: OrderID,
    totalCash: TotalCoin,
    ...(OrderType === orderType.membership && { action: 'quorvel-plus' as const }),
  })
