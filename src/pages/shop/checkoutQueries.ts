import { type OrderLine, productKinds } from '@/api/orderLine'
import type { ShopAddress } from '@/api/shopAddress'
import type { BbsuserId } from '@/common/ids'
import {
  asGiven,
  flag,
  id,
  json,
  number,
  oneOf,
  optional,
  type QueriesOf,
  type QueryTable,
  text,
} from '@/platform/query'

/** Yuan, as the server has written it. */
const amount = () => asGiven<number | string>()

/** How an order was made, as one screen of the checkout tells it to the next. */
const order = {
  productType: optional(oneOf(...productKinds)),
  /** The group of a group buy; 0 for a new one. */
  groupFoundId: optional(number()),
  /** Points that were spent. */
  useScoreCost: optional(number()),
  /** 1: something in it is picked up; `pickUpGoodName` says what. */
  dispatchMethodValue: optional(oneOf(0, 1)),
  pickUpGoodName: optional(text()),
}

/** "quorvel-plus": the order buys the membership, to whose page the road leads back. */
const action = optional(oneOf('quorvel-plus'))

const paidOrder = {
  orderid: id<string>(),
  totalCash: optional(amount()),
  ...order,
  /** The server has changed the products of the order; the message says why. */
  isChangeOrderProduct: optional(flag()),
  changeOrderProductMsg: optional(text()),
}

/** From the cart to the paid order, and the addresses. */
export const queries = {
  '/pages/shop/shop-create-order/shop-create-order': {
    type: oneOf('cart', 'detail'),
    products: json<readonly OrderLine[]>(),
    productType: optional(oneOf(...productKinds)),
    /** A combination offer with its price. */
    combinaId: optional(number()),
    combinaPrice: optional(amount()),
    /** 1: at the price for the company's own people. */
    isInternalBuy: optional(oneOf(0, 1)),
    source: optional(text()),
    ReportID: optional(text()),
  },
  '/pages/shop/shop-pay/shop-pay': {
    orderNumber: id<string>(),
    ...order,
    action,
    source: optional(text()),
    /** "cart" for an order from the cart. */
    proId: optional(asGiven<number | 'cart'>()),
    /** What the order was to cost when its buyer confirmed it. */
    totalCash: optional(amount()),
  },
  '/pages/shop/shop-pay-device/shop-pay-device': {
    orderNumber: id<string>(),
    totalCash: amount(),
    productType: order.productType,
    groupFoundId: order.groupFoundId,
  },
  '/pages/shop/shop-pay-success/shop-pay-success': { ...paidOrder, action },
  '/pages/shop/shop-pay-success-public/shop-pay-success-public': paidOrder,
  '/pages/shop/shop-public-to-public-info/shop-public-to-public-info': { orderId: id<string>() },
  '/pages/shop/order/otherPayDetail': {
    orderId: id<string>(),
    /** The buyer, who has asked a friend to pay. Anybody else who opens the page is the friend. */
    shareUserId: optional(asGiven<BbsuserId>()),
  },
  '/pages/shop/user/address/address': {
    /** An address is chosen for an order; without it they are only managed. */
    from: optional(oneOf('shop-create-order')),
  },
  '/pages/shop/user/address/manage': {
    type: oneOf('add', 'edit'),
    /** The one to edit. */
    address: optional(json<ShopAddress>('ID')),
    from: optional(oneOf('shop-create-order')),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
