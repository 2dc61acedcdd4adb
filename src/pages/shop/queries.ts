import { productKinds } from '@/api/orderLine'
import { id, number, oneOf, optional, type QueriesOf, type QueryTable, text } from '@/platform/query'

/** The catalogue: the shop's home, search, products, reviews and lists of promotions. */
export const queries = {
  /** An ordinary product needs `proId` alone. */
  '/pages/shop/shop-detail/shop-detail': {
    /** The product's number; in a flash sale that of the promotion. */
    proId: optional(number()),
    /** Left out for an ordinary product. */
    productType: optional(oneOf(...productKinds)),
    promotionId: optional(number()),
    groupActivityId: optional(number()),
    /** The group to join; 0 for none. */
    groupFoundId: optional(number()),
    /** 1: at the price for the company's own people. */
    isInternalBuy: optional(oneOf(0, 1)),
    /** Where the tap was, as a text for the statistics. */
    source: optional(text()),
    ReportID: optional(text()),
    fromPage: optional(oneOf('orderDetail')),
  },
  '/pages/shop/shop-search/shop-search': {
    /** "99" lists what the company's own people can buy. */
    proType: optional(oneOf('99')),
    /** Lists what this coupon is good for. */
    couponId: optional(id<number | string>()),
  },
  '/pages/shop/shop-comment/shop-comment': { pid: number() },
  '/pages/shop/shop-combine/shop-combine': { colloId: number() },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
