import { getCurrentScope, watch } from 'vue'
import type { OrderLine } from '@/api/orderLine'
import type { ShopOrderItem } from '@/api/shopOrder'
import { getItem, setUserItem } from '@/common/storage'
import { basketOf } from '@/components/pages/shop/basket'
import { newOrderOf, unheardOrder } from '@/components/pages/shop/newOrder'
import { orderDoubtOf } from '@/components/pages/shop/orderDoubt'
import { useAction } from '@/mixin/useAction'
import type { Loaded } from '@/mixin/useLoaded'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

const settledKey = 'shop_cart_settled'

/**
 * The buyer goes back after an order has got no answer: its products are gone from the cart, and he knows of no order. As soon
 * as the cart is loaded without them he is told, also after a restart.
 */
export function useLostOrder(cart: Loaded<OrderLine[]>) {
  const screen = useScreen()
  const scope = getCurrentScope()

  const [look] = useAction(async (products: readonly OrderLine[]) => {
    const basket = basketOf({ type: 'cart', products })
    if (!basket) return
    const changes = scope?.run(() => useRecordChanges(undefined, orderDoubtOf(basket)))
    await changes?.lookBack(newOrderOf(basket), (order) => void tell(order))
  })
  async function tell({ OrderID: orderid }: ShopOrderItem): Promise<void> {
    if (await screen.showModal(unheardOrder)) screen.open('/pages/shop/order/detail', { orderid })
  }

  watch(
    () => cart.data,
    (lines) => {
      const settled = getItem(settledKey) as OrderLine[] | ''
      if (settled && lines && !lines.some(({ ID }) => settled.some((line) => line.ID === ID))) void look(settled)
    },
  )
  return { remember: (lines: readonly OrderLine[]): void => setUserItem(settledKey, lines) }
}
