import { corporatePayId, orderStatus } from '@/api/shopOrder'
import type { ShopAddress } from '@/api/shopAddress'
import { pictureAddress } from '../core/pictures'
import type { Purchase } from '../product/catalogue'
import type { Group } from '../product/groups'
import type { Product } from '../product/products'
import type { Coupon, CouponPiece } from '../shopCoupon/data'
import { dayText } from '../world/times'
import type { User } from '../world/users'

/** What was ordered. Money is yuan. */
export interface OrderedLine {
  id: number
  productId: number
  title: string
  image: string
  /** The variant in words. */
  property: string
  /** Of one piece. */
  price: number
  count: number
  /** See `orderStatus`. */
  status: number
  isCommented: boolean
  /** An after-sale request exists. */
  isReturned: boolean
  /** Sold only together with another product. */
  isAddOn: boolean
  /** How it was taken out of stock; a sample order never was. */
  purchase?: Purchase
}

/** What an order costs, by the shop's own rules. */
export interface Charges {
  goods: number
  freight: number
  fullReduction: number
  /** What the coupon and the discounts on several pieces take off. */
  discount: number
  /** 禾点 that pay a part, and the yuan that they are worth. */
  points: number
  pointsYuan: number
  /** 禾点 that points products cost. */
  scoreCost: number
  /** What is to be paid. */
  total: number
}

export interface Order extends Charges {
  /** The order number. */
  id: string
  buyer: User
  /** See `orderType`; 0 for an ordinary one. */
  type: number
  /** See `orderStatus`. */
  status: number
  lines: OrderedLine[]
  createdAt: Date
  /** When it is closed unless it has been paid. */
  closeAt: Date
  isPaid: boolean
  /** Yuan that came in, one entry for each payment: more than one means that somebody paid twice. */
  payments: number[]
  payId: number
  payName: string
  isFriendPay: boolean
  address?: ShopAddress
  pickUp?: { name: string; address: string }
  /** "yyyy-MM-dd"; empty for at once. */
  deliveryDate: string
  /** What the buyer wrote. */
  note: string
  coupon?: CouponPiece
  /** The buyer has also exchanged 禾点 for test strips. */
  hasExchange: boolean
  /** The activity and the group that the buyer wants to join; 0 opens one. */
  groupWish?: { activityId: number; groupId: number | string }
  /** 禾点 that it brings once it is received. */
  earnedPoints: number
  /** Coupons that came with the payment. */
  givenCoupons: readonly Coupon[]
  /** Why it was closed. */
  cancelReason: string
  /** What the shop has changed in an unpaid order; empty for nothing. */
  changeNote: string
  parcel?: Parcel
  /** The group that the buyer has joined; absent before the payment. */
  group?: Group
}

interface Parcel {
  company: string
  number: string
  sentAt: Date
  /** When the buyer has confirmed that it has arrived. */
  receivedAt?: Date
}

/** Minutes after which an unpaid order is closed. */
export const closeMinutes = 30

export const payWays = {
  none: { payId: 0, payName: '' },
  alipay: { payId: 1, payName: '支付宝支付' },
  wechat: { payId: 2, payName: '微信支付' },
  balance: { payId: 3, payName: '余额支付' },
  points: { payId: 4, payName: '禾点兑换' },
  corporate: { payId: corporatePayId, payName: '对公转账' },
} as const

export const orderNumber = (at: Date, id: number): string =>
  `${dayText(at).replaceAll('-', '')}${String(id).padStart(10, '0')}`

export function orderLine(
  id: number,
  product: Product,
  price: number,
  count: number,
  given: Partial<OrderedLine> = {},
): OrderedLine {
  return {
    id,
    productId: product.id,
    title: product.title,
    image: pictureAddress(product.title, 300, 300),
    property: '',
    price,
    count,
    status: orderStatus.unpaid,
    isCommented: false,
    isReturned: false,
    isAddOn: false,
    ...given,
  }
}

/** Makes an order that waits to be paid, unless something else is given. */
export function newOrder(
  given: Pick<Order, 'id' | 'buyer' | 'lines' | 'createdAt'> & Partial<Order> & Pick<Charges, 'goods' | 'total'>,
): Order {
  return {
    type: 0,
    status: orderStatus.unpaid,
    closeAt: new Date(given.createdAt.getTime() + closeMinutes * 60_000),
    isPaid: false,
    payments: [],
    ...payWays.none,
    isFriendPay: false,
    deliveryDate: '',
    note: '',
    hasExchange: false,
    earnedPoints: 0,
    givenCoupons: [],
    cancelReason: '',
    changeNote: '',
    freight: 0,
    fullReduction: 0,
    discount: 0,
    points: 0,
    pointsYuan: 0,
    scoreCost: 0,
    ...given,
  }
}
