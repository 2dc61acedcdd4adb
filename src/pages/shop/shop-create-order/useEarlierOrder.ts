import { checkoutEndpoints } from '@/api/checkout'
import type { ShopOrderItem } from '@/api/shopOrder'
import { getShop } from '@/common/request'
import { type Basket, productIds } from '@/components/pages/shop/basket'
import { ordersLike, unheardOrder } from '@/components/pages/shop/newOrder'
import { ordersInDoubt, usePaymentDoubt } from '@/components/pages/shop/paymentDoubt'
import { useScreen } from '@/platform/page'
import type { Ask } from './useQuestions'

interface EarlierOrder {
  content: string
  confirmText: string
  show(): void
}

/**
 * Who has such an order already is asked before he makes another one: it may wait to be paid, or be paid without his knowing
 * it, or he has never heard of it, because its answer was lost and he has left. The function that this gives looks once more
 * for what was not found, and ends once it is known whether he has to be asked. It rejects if the shop does not answer.
 */
export function useEarlierOrder(
  basket: Basket,
  findUnheard: (tell: (order: ShopOrderItem) => void) => Promise<void>,
  ask: Ask,
): () => Promise<void> {
  const screen = useScreen()
  let looked = look()
  looked.catch(() => {}) // nobody waits for it yet
  return async () => {
    await (looked = looked.catch(look))
    await findUnheard((order) => void askAbout(known(unheardOrder.content, order))) // the shop may have made it since
  }

  async function look(): Promise<void> {
    const earlier = await find()
    if (earlier) void askAbout(earlier)
  }

  async function find(): Promise<EarlierOrder | undefined> {
    let unheard: ShopOrderItem | undefined
    await findUnheard((order) => (unheard = order))
    if (unheard) return known(unheardOrder.content, unheard)

    const perhapsPaid = await findPerhapsPaid()
    if (perhapsPaid?.PayStatus === 1) {
      usePaymentDoubt(perhapsPaid.OrderID).end()
      return known('您上次购买相同商品的订单已经付款成功，请不要重复购买。', perhapsPaid)
    }
    if (perhapsPaid)
      return known('您有相同商品的订单，上一次支付还没有结果。如果您已经付款，请不要重复购买。', perhapsPaid)

    if (basket.isShopCart) return undefined
    const isUnpaid = await getShop(checkoutEndpoints.HasUnpaid, { productId: productIds(basket) }).catch(() => false)
    if (!isUnpaid) return undefined
    return {
      content: '您有未支付的相同商品的订单,是否现在去支付？',
      confirmText: '现在去支付',
      show: () => screen.redirect('/pages/shop/order/order', { orderType: -1 }),
    }
  }

  function known(content: string, { OrderID: orderid }: ShopOrderItem): EarlierOrder {
    return {
      content,
      confirmText: unheardOrder.confirmText,
      show: () => screen.redirect('/pages/shop/order/detail', { orderid }),
    }
  }

  async function findPerhapsPaid(): Promise<ShopOrderItem | undefined> {
    const inDoubt = ordersInDoubt()
    if (!inDoubt.length) return undefined
    return (await ordersLike(basket)).find(({ OrderID }) => inDoubt.includes(OrderID))
  }

  async function askAbout({ content, confirmText, show }: EarlierOrder): Promise<void> {
    if (await ask({ title: '', content, confirmText, cancelText: unheardOrder.cancelText })) show()
  }
}
