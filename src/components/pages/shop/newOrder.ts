import {
  checkoutEndpoints,
  type NewCartOrder,
  type NewGroupOrder,
  type NewProductOrder,
  type NewRushOrder,
} from '@/api/checkout'
import { groupActivityEndpoints } from '@/api/groupActivity'
import type { OrderLine } from '@/api/orderLine'
import { productDetailEndpoints } from '@/api/product'
import { promotionEndpoints } from '@/api/promotion'
import { cartEndpoints } from '@/api/shopCart'
import { orderStatus, type ShopOrderItem } from '@/api/shopOrder'
import { orderOffers } from '@/api/shopOrderRules'
import { userInfo } from '@/api/userInfo'
import { RequestFailure } from '@/common/failure'
import { postShop } from '@/common/request'
import type { NewRecord } from '@/mixin/useRecordChanges'
import { type Basket, cartIds, shopProductId } from './basket'

/** What the buyer has chosen for the order. */
export interface Choices {
  /** 0 if everything is picked up. */
  addressId: number
  postScript: string
  couponRecordId: number
  payScore: number
  deliverType: number
  isExchange: boolean
  deliveryTime: string
  deliveryScopeId: number
  proCollIds: string
}

/** An order of one of the four kinds, with the endpoint that takes it. */
export type OrderBody =
  | { to: 'cart'; body: NewCartOrder }
  | { to: 'product'; body: NewProductOrder }
  | { to: 'rush'; body: NewRushOrder }
  | { to: 'group'; body: NewGroupOrder }

export function orderBodyOf(basket: Basket, choices: Choices): OrderBody {
  const { first, kind, isShopCart, combinaId, isInternalBuy, reportID } = basket
  const { deliveryScopeId, proCollIds, isExchange: wantsExchange, ...chosen } = choices
  const isExchange = wantsExchange ? 1 : 0
  const common = { addressType: 0, platform: 'APP', ...chosen } as const
  if (isShopCart) return { to: 'cart', body: { ...common, cartIds: cartIds(basket), isExchange, deliveryScopeId } }

  const { BuyNum: num, SKUInfoId: skuId, SKUInfo: property, SellAttrIds: sellAttrIds = '' } = first
  const product = { ...common, skuId, property, sellAttrIds }
  if (kind === 'rush')
    return { to: 'rush', body: { ...product, promotionId: first.ProId, num, deliveryScopeId, proCollIds } }
  if (kind === 'group') {
    const { groupActivityId = 0, groupFoundId = 0 } = first
    return { to: 'group', body: { ...product, groupActivityId, groupFoundId, num } }
  }
  const single = { proId: first.ProId, buyAmount: num, exchangeType: 1, combinaId, isExchange } as const
  return { to: 'product', body: { ...product, ...single, deliveryScopeId, proCollIds, reportID, isInternalBuy } }
}

async function send(order: OrderBody): Promise<string> {
  switch (order.to) {
    case 'cart':
      return postShop(checkoutEndpoints.SubmitCartOrder, order.body)
    case 'product':
      return postShop(checkoutEndpoints.SubmitOrder, order.body)
    case 'rush':
      return postShop(promotionEndpoints.AddPromotionOrder, order.body)
    case 'group':
      return postShop(groupActivityEndpoints.CreateGroupOrder, order.body)
  }
}

/** Rejects if the shop would now order something else than the buyer has seen. */
export async function checkBasket(basket: Basket): Promise<void> {
  if (basket.isShopCart) await checkCart(basket)
  else if (basket.kind === 'score') await checkPoints(basket)
}

/** The shop orders what is in the cart by now, at today's prices: another phone or the shop may have changed that. */
async function checkCart({ lines }: Basket): Promise<void> {
  const cart = await postShop(cartEndpoints.GetCartList)
  const isThere = (line: OrderLine) =>
    cart.some(
      ({ ID, BuyNum, CurrentCash }) =>
        ID === line.ID && BuyNum === line.BuyNum && Number(CurrentCash) === Number(line.CurrentCash),
    )
  if (!lines.every(isThere)) throw changed('购物车里的商品有变化，请返回重新结算')
}

/** The shop takes the 禾点 as soon as the order is made, so the buyer has to have seen how many. */
async function checkPoints({ first }: Basket): Promise<void> {
  const { ScoreCost } = await postShop(productDetailEndpoints.GetProDetail, { pid: first.ProId, isInternalBuy: 0 })
  if (ScoreCost !== first.ScoreCost) throw changed('商品有变化，请返回重新选择')
}

const changed = (text: string) => new RequestFailure('unsent', 'What is ordered has changed', { text })

/** What buyers read who have never heard of their order, because its answer was lost. */
export const unheardOrderTexts = {
  content: '您上次提交的订单已经生成，请不要重复下单。',
  confirmText: '查看订单',
  cancelText: '继续购买',
}

/** The latest orders; a new one is the first. */
export const latestOrders = (): Promise<ShopOrderItem[]> => postShop(userInfo.orderList, { st: '', page: 1 })

/** The latest orders with one of these products. Closed ones are left out, since they cannot be paid any more. */
export async function ordersLike(basket: Basket): Promise<ShopOrderItem[]> {
  const ordered = new Set(basket.lines.map((line) => shopProductId(basket, line)))
  return (await latestOrders()).filter(
    ({ Status, OrderList }) => Status !== orderStatus.closed && OrderList.some(({ proId }) => ordered.has(proId)),
  )
}

/**
 * How `useRecordChanges` makes an order. After a lost answer, the next try looks for the order first. If the buyer has changed
 * something since, that order is cancelled and a new one made, since it holds their coupon and their 禾点. An order from the
 * cart, or one that is paid, cannot be cancelled: it stands as it is.
 */
export function newOrderOf(basket: Basket) {
  return {
    send,
    find: () => ordersLike(basket),
    idOf: ({ OrderID }) => OrderID,
    async withdraw({ OrderID: orderId }) {
      const [head] = (await postShop(userInfo.orderDetail, { orderId })).order
      if (orderOffers(head, 'cancel')) await postShop(userInfo.cancelOrder, { orderId })
    },
    isSingle: true,
    isFinal: (order) => basket.isShopCart || !orderOffers(order, 'cancel'),
  } satisfies NewRecord<OrderBody, ShopOrderItem>
}

/** `enter` of `useRecordChanges` gives the shop's answer, a number, or the order that an earlier try has made. */
export const orderNumberOf = (answer: unknown): string =>
  typeof answer === 'object' && answer ? (answer as ShopOrderItem).OrderID : String(answer)
