import { checkoutEndpoints } from '@/api/checkout'
import type { ShopOrderItem } from '@/api/shopOrder'
import { getShop } from '@/common/request'
import { type Basket, productIds } from '@/components/pages/shop/basket'
import { ordersLike, unheardOrderTexts } from '@/components/pages/shop/newOrder'
import { findInDoubt, ordersInDoubt, usePaymentDoubt } from '@/components/pages/shop/paymentDoubt'
import { useScreen } from '@/platform/page'
import { askEarly } from './askEarly'
import type { Ask } from './useQuestions'

/** What the buyer is told of an earlier order, and what leads to it. */
interface EarlierOrder {
  content: string
  confirmText: string
  show(): void
}

/**
 * Asks buyers who already have an order of the same products before they make another one. It may wait to be paid, it
 * may be paid without their knowing it, or they have never heard of it. The function that this gives ends once it is
 * known whether they have to be asked. It rejects if the shop does not answer.
 */
export function useEarlierOrder(
  basket: Basket,
  findUnheard: () => Promise<ShopOrderItem | undefined>,
  ask: Ask,
): () => Promise<void> {
  const screen = useScreen()
  const looked = askEarly(async () => {
    askAbout((await findUnheardOrder()) ?? (await findPerhapsPaid()) ?? (await findUnpaid()))
  })
  return async () => {
    await looked()
    askAbout(await findUnheardOrder()) // the shop may have made it since
  }

  async function findUnheardOrder(): Promise<EarlierOrder | undefined> {
    const order = await findUnheard()
    return order && aboutOrder(unheardOrderTexts.content, order)
  }

  async function findPerhapsPaid(): Promise<EarlierOrder | undefined> {
    const order = ordersInDoubt().length ? findInDoubt(await ordersLike(basket)) : undefined
    if (!order) return undefined
    if (order.PayStatus !== 1)
      return aboutOrder('您有相同商品的订单，上一次支付还没有结果。如果您已经付款，请不要重复购买。', order)
    usePaymentDoubt(order.OrderID).clear()
    return aboutOrder('您上次购买相同商品的订单已经付款成功，请不要重复购买。', order)
  }

  async function findUnpaid(): Promise<EarlierOrder | undefined> {
    if (basket.isShopCart) return undefined
    const isUnpaid = await getShop(checkoutEndpoints.HasUnpaid, { productId: productIds(basket) }).catch(() => false)
    if (!isUnpaid) return undefined
    return {
      content: '您有未支付的相同商品的订单,是否现在去支付？',
      confirmText: '现在去支付',
      show: () => screen.redirect('/pages/shop/order/order', { orderType: -1 }),
    }
  }

  function aboutOrder(content: string, { OrderID: orderid }: ShopOrderItem): EarlierOrder {
    return {
      content,
      confirmText: unheardOrderTexts.confirmText,
      show: () => screen.redirect('/pages/shop/order/detail', { orderid }),
    }
  }

  function askAbout(earlier: EarlierOrder | undefined): void {
    if (!earlier) return
    const { content, confirmText, show } = earlier
    void ask({ title: '', content, confirmText, cancelText: unheardOrderTexts.cancelText }).then(
      (wants) => wants && show(),
    )
  }
}
