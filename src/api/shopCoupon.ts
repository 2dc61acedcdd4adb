import { isYes, numbers, type Row, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/*
 * The records of coupons. They are claimed by `productDetailEndpoints`, kept and given away by `userInfo`, and taken for an
 * order by `checkoutEndpoints`. Which order may take one is judged by the shop alone.
 */

/** A coupon as its card shows it, whether it can be claimed or is the user's already. */
export interface ShopCoupon {
  /** The id of the coupon. In some records below, `ID` is the id of the user's own copy instead. */
  ID: number
  CouponName: string
  /** How much it takes off an order. */
  Price: Yuan
  /** The smallest order that can use it; 0 for any. */
  OrderAmount: Yuan
  /** When it can be used, "yyyy-MM-dd hh:mm:ss". */
  StartTime: string
  EndTime: string
  /** When it can be claimed; empty for one that the user has. */
  SendStartTime: string
  SendEndTime: string
  /** 0: for every product. */
  CanUseProduct: number
  /** How many can still be claimed. */
  Num: number
  /** Whether the order that is being prepared can use it. */
  IsCanUse: boolean
}

export const couponScope = ({ CanUseProduct }: Pick<ShopCoupon, 'CanUseProduct'>): string =>
  CanUseProduct ? '部分商品可用' : '全部商品可用'

/** A coupon of the user that an order may take. */
export interface OrderCoupon extends ShopCoupon {
  /** The id of the user's own copy, sent as `couponRecordId`. */
  ID: number
  /** The id of the coupon itself. */
  CouponId: number
}

/** How far a coupon has been given away. */
export const shareStatus = {
  kept: 0,
  /** Offered to a friend who has not taken it yet. */
  offered: 1,
  given: 2,
} as const

/** A coupon in the list of those that the user owns. */
export interface CouponRecord {
  /** The id of the user's own copy, sent as `couponRecordId`. */
  ID: number
  /** The id of the coupon itself, by which products are searched. */
  ID1: number
  CouponName: string
  Price: Yuan
  OrderAmount: Yuan
  StartTime: string
  EndTime: string
  CanUseProduct: number
  /** Not 0: it may be given to a friend. */
  IsShare: number
  /** See `shareStatus`. */
  ShareStatus: number
  /** Not 0: a counselor may give it to a patient. */
  IsCounselorShare: number
  /** The order that has used the coupon; empty or "0" for none. */
  OrderId: string
}

/** One owned coupon, seen by its owner or by the friend to whom it is given. */
export interface CouponRecordDetail {
  /** The id of the owner's copy, sent as `couponRecordId`. */
  ID: number
  /** The id of the coupon itself, by which products are searched. */
  CouponId: number
  /** The owner, who gives it. */
  UserId: number
  /** The user who is looking at it. */
  LoginUserId: number
  /** Who took it; 0 for nobody. */
  ReceiveUserId: number
  ShareName: string
  SharePhoto: string
  /** Who took it. */
  Name: string
  Photo: string
  Price: Yuan
  StartTime: string
  EndTime: string
  /** What kind of coupon it is, in the server's words. */
  CounponType: string
  ShareStatus: number
}

/** The lists of one's own coupons: to be used, used or given away, expired. */
export type CouponTab = 'Unuse' | 'Used' | 'Dated'

/** What every record of a coupon has. */
const readWorth = (row: Row) => ({
  ...texts(row, 'CouponName', 'Price', 'StartTime', 'EndTime'),
  ...numbers(row, 'ID', 'OrderAmount', 'CanUseProduct'),
})

const readCoupon = (row: Row): ShopCoupon => ({
  ...readWorth(row),
  ...texts(row, 'SendStartTime', 'SendEndTime'),
  ...numbers(row, 'Num'),
  IsCanUse: isYes(row.IsCanUse),
})

export const readCoupons = (answer: unknown): ShopCoupon[] => rowsOf(answer).map(readCoupon)

export const readOrderCoupons = (answer: unknown): OrderCoupon[] =>
  rowsOf(answer).map((row) => ({ ...readCoupon(row), ...numbers(row, 'CouponId') }))

export const readCouponRecords = (answer: unknown): CouponRecord[] =>
  rowsOf(answer).map((row) => ({
    ...readWorth(row),
    ...numbers(row, 'ID1', 'IsShare', 'ShareStatus', 'IsCounselorShare'),
    ...texts(row, 'OrderId'),
  }))

/** The first record counts. */
export const readCouponRecordDetail = (answer: unknown): CouponRecordDetail[] =>
  rowsOf(answer).map((row) => ({
    ...numbers(row, 'ID', 'CouponId', 'UserId', 'LoginUserId', 'ReceiveUserId', 'ShareStatus'),
    ...texts(row, 'ShareName', 'SharePhoto', 'Name', 'Photo', 'Price', 'StartTime', 'EndTime', 'CounponType'),
  }))

declare module '@/common/events' {
  interface AppEvents {
    /** The user has given away a coupon, or got one. */
    COUPON_CHANGE: NoPayload
  }
}
