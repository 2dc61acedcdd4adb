import { endpoint } from '@/common/endpoint'

export interface GiftProduct {
  ProID: number
  ProImg: string
  Title: string
  Tips: string
  Note: string
}

export interface GiftCoupon {
  CouponId: number
  CouponName: string
  /** What the coupon is good for, as a text. */
  CounponType: string
  /** Yuan. */
  Price: number | string
  Tips: string
  Note: string
  /** 2: the coupon leads to one product. */
  JumpLinkType: number
  JumpLinkProductId: number
}

/** What the shop gives to a new user. */
export interface GiftPack {
  productList?: GiftProduct[]
  couponList?: GiftCoupon[]
}

/** Coupons that the user should not forget. */
interface CouponReminder {
  Num: number
  /** What he is told. */
  Title: string
}

/** The shop's first page. */
export const shopHomeEndpoints = {
  GetRegisterCouponsList: endpoint.getShop<void, GiftPack | null>('/APICoupon/GetRegisterCouponsList'),
  GetCouponsRemind: endpoint.getShop<void, CouponReminder | null>('/APICoupon/GetCouponsRemind'),
}
