import type { ShopOrderLine } from '@/api/shopOrder'
import { asGiven, id, json, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** What is shown of a line where the buyer asks for their money back or writes a review. */
type BoughtProduct = Pick<ShopOrderLine, 'Title' | 'ProSmatwoImg' | 'CurrentCoin' | 'Num'>
type LineToReturn = BoughtProduct & { orderId: string; orderlistId: number }
type LineToReview = BoughtProduct & Pick<ShopOrderLine, 'ProductID'>

/** After buying: orders, parcels, returns, reviews, coupons and points. */
export const queries = {
  /** The tab to open first, by its number; without it all orders. */
  '/pages/shop/order/order': { orderType: optional(number()) },
  '/pages/shop/order/detail': { orderid: id<string>() },
  '/pages/shop/shipping/shipping': {
    orderId: id<string>(),
    /** Without these two, the parcel is found by its order. */
    logisCompany: optional(text()),
    transferNo: optional(text()),
  },
  '/pages/shop/refund/refund-type': {
    orderId: id<string>(),
    orderlistId: number(),
    refundInfo: json<LineToReturn>('orderId', 'orderlistId'),
  },
  /** 0 asks for money alone, 1 gives the product back for its money, 2 for another piece. */
  '/pages/shop/refund/refund': { type: oneOf(0, 1, 2), orderId: id<string>(), orderlistId: number() },
  '/pages/shop/order/refundDetail': {
    orderid: id<string>(),
    /** The product's id. */
    pId: number(),
    orderlistId: optional(number()),
  },
  '/pages/shop/refund/refund-express': { orderID: id<string>(), proId: number(), orderlistId: optional(number()) },
  '/pages/shop/shop-comment/shop-add-comment': { orderID: id<string>(), productInfo: json<LineToReview>('ProductID') },
  '/pages/shop/user/coupon/detail': {
    couponRecordId: number(),
    /** Who gives the coupon away. It stands in the card that their friend opens. */
    shareUserId: optional(asGiven<number | string>()),
  },
  /** The points to show, where the opener knows them. */
  '/pages/shop/account/integral': { count: optional(number()) },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
