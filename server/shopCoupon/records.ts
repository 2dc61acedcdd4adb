import { type CouponRecord, type OrderCoupon, shareStatus, type ShopCoupon } from '@/api/shopCoupon'
import { timeText } from '../world/times'
import type { Coupon, CouponPiece } from './data'

export const couponRecord = (coupon: Coupon): ShopCoupon => ({
  ID: coupon.id,
  CouponName: coupon.name,
  Price: coupon.price,
  OrderAmount: coupon.from,
  StartTime: timeText(coupon.usableFrom),
  EndTime: timeText(coupon.usableTo),
  SendStartTime: timeText(coupon.claimFrom),
  SendEndTime: timeText(coupon.claimTo),
  CanUseProduct: coupon.productIds.length,
  Num: coupon.left,
  IsCanUse: true,
})

/** A piece as an order sees it. */
export const orderCouponRecord = (piece: CouponPiece, IsCanUse: boolean): OrderCoupon => ({
  ...couponRecord(piece.coupon),
  ID: piece.id,
  CouponId: piece.coupon.id,
  IsCanUse,
})

/** A piece in the list of its owner. */
export const ownedRecord = ({ id, coupon, share, orderId, owner }: CouponPiece): CouponRecord => ({
  ...couponRecord(coupon),
  ID: id,
  ID1: coupon.id,
  IsShare: coupon.isForFriends ? 1 : 0,
  ShareStatus: share,
  IsCounselorShare: coupon.isForPatients && owner.role === '1' ? 1 : 0,
  // The shop books a coupon that is on its way to a friend under a number of its own.
  OrderId: orderId || (share === shareStatus.offered ? `Z${id}` : ''),
})
