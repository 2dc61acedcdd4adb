import { getCurrentScope, watch } from 'vue'
import type { OrderLine } from '@/api/orderLine'
import type { ShopOrderItem } from '@/api/shopOrder'
import { getItem, setUserItem } from '@/common/storage'
import { basketOf } from '@/components/pages/shop/basket'
import { newOrderOf, unheardOrderTexts } from '@/components/pages/shop/newOrder'
import { orderDoubtOf } from '@/components/pages/shop/orderDoubt'
import { useAction } from '@/mixin/useAction'
import type { Loaded } from '@/mixin/useLoaded'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

/** The lines of the cart with which the buyer has last gone to order. */
const sentToCheckoutKey = 'shop_cart_settled'

/**
 * If the answer to an order is lost, its products are gone from the cart, and the buyer knows of no order. They are told of it
 * as soon as the cart is loaded without these products, also after a restart.
 */
export function useLostOrder(cart: Loaded<OrderLine[]>) {
  const screen = useScreen()
  const scope = getCurrentScope()

  const [findOrder] = useAction(async (products: readonly OrderLine[]) => {
    const basket = basketOf({ type: 'cart', products })
    if (!basket) return
    const changes = scope?.run(() => useRecordChanges(undefined, orderDoubtOf(basket)))
    await changes?.lookBack(newOrderOf(basket), (order) => void tell(order))
  })
  async function tell({ OrderID: orderid }: ShopOrderItem): Promise<void> {
    if (await screen.showModal(unheardOrderTexts)) screen.open('/pages/shop/order/detail', { orderid })
  }

  watch(
    () => cart.data,
    (lines) => {
      const ordered = getItem(sentToCheckoutKey) as OrderLine[] | ''
      if (ordered && lines && !lines.some(({ ID }) => ordered.some((line) => line.ID === ID))) void findOrder(ordered)
    },
  )
  return { remember: (lines: readonly OrderLine[]): void => setUserItem(sentToCheckoutKey, lines) }
}
