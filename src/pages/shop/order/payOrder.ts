import { orderType, type ShopOrder } from '@/api/shopOrder'
import type { ScreenHandle } from '@/platform/screenHandle'

/** A paid membership begins on its own page. */
export const payOrder = (screen: ScreenHandle, { OrderID, OrderType }: Pick<ShopOrder, 'OrderID' | 'OrderType'>) =>
  screen.open('/pages/shop/shop-pay/shop-pay', {
    orderNumber: OrderID,
    ...(OrderType === orderType.membership && { action: 'quorvel-plus' as const }),
  })
