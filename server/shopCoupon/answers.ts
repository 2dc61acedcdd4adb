/*
 * Lets users claim coupons, list their own and give them to friends. A claim takes one from the
 * coupon's stock and gives the user a piece, which then carries its own owner and share state.
 * Sharing moves a piece from kept to offered; from there a friend can take it or the owner can
 * call it back to kept. Each step checks the present state first, so a piece that is no longer on
 * offer can't be taken or called back.
 */
import { productDetailEndpoints } from '@/api/product'
import { shareStatus } from '@/api/shopCoupon'
import { userInfo } from '@/api/userInfo'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { timeText } from '../world/times'
import { type User } from '../world/users'
import { canClaim, type CouponPiece, couponsOf, findPiece, giveCoupon, isOver, passOn, piecesOf } from './data'
import { couponRecord, ownedRecord } from './records'

/** Coupons to claim, to own and to give away. */
export default function shopCoupon({ shop, world }: LocalServers) {
  // Hidden coupons are missing from the lists only; claim searches all coupons and finds them by
  // id.
  const claimable = () => couponsOf(world).filter(({ isHidden }) => !isHidden)

  shop.anyone.on(productDetailEndpoints.GetCouponsList, () => claimable().map(couponRecord))
  // An empty productIds means the coupon holds for every product.
  shop.anyone.on(productDetailEndpoints.GetCouponProduct, ({ pId }) =>
    claimable()
      .filter(({ productIds }) => !productIds.length || productIds.includes(Number(pId)))
      .map(couponRecord),
  )

  // Answers false instead of refusing, so that a claim of several coupons can go on past one that
  // fails.
  function claim(user: User, couponId: number | string): boolean {
    const coupon = couponsOf(world).find(({ id }) => id === Number(couponId))
    if (!coupon || !canClaim(user, coupon)) return false
    coupon.left--
    giveCoupon(user, coupon)
    return true
  }
  shop.on(productDetailEndpoints.AddCouponRecord, ({ couponId }, user) => {
    if (!claim(user, couponId)) refuse(refusalCode.refused, '您已经领取过该优惠券')
  })
  // The filter does the claiming and keeps the ids that worked: "3,4,5" with 4 not claimable gives
  // "3,5", and none gives an empty text.
  shop.on(productDetailEndpoints.AddCouponRecordNum, ({ couponIds }, user) =>
    couponIds
      .split(',')
      .filter((id) => claim(user, id))
      .join(),
  )

  shop.on(userInfo.myCouponList, ({ type }, user) =>
    piecesOf(user)
      .filter((piece) => tabOf(piece) === type)
      .map(ownedRecord),
  )

  shop.on(userInfo.couponDetail, ({ couponRecordId }, user) => {
    const piece = find(user, couponRecordId)
    const { coupon, owner, receiver, share } = piece
    return [
      {
        ID: piece.id,
        CouponId: coupon.id,
        UserId: owner.shopUserId,
        LoginUserId: user.shopUserId,
        ReceiveUserId: receiver?.shopUserId ?? 0,
        ShareName: owner.name,
        SharePhoto: owner.avatar,
        Name: receiver?.name ?? '',
        Photo: receiver?.avatar ?? '',
        Price: coupon.price,
        StartTime: timeText(coupon.usableFrom),
        EndTime: timeText(coupon.usableTo),
        CounponType: coupon.productIds.length ? '指定商品可用' : '全场通用',
        ShareStatus: share,
      },
    ]
  })

  shop.on(userInfo.shareCoupon, ({ couponRecordId }, user) => {
    const piece = find(user, couponRecordId)
    // Only the owner can offer a piece, and only while it is on no order, not given away and of a
    // coupon meant for friends. Offering it twice is allowed.
    if (piece.owner !== user || piece.orderId || piece.share === shareStatus.given || !piece.coupon.isForFriends)
      refuse(refusalCode.refused, '该优惠券不能赠送')
    piece.share = shareStatus.offered
  })
  shop.on(userInfo.receiveCoupon, ({ couponRecordId }, user) => {
    const piece = find(user, couponRecordId)
    if (piece.owner === user) refuse(refusalCode.refused, '不能领取自己赠送的优惠券')
    // Also meets a friend who comes after the owner has called the piece back.
    if (piece.share !== shareStatus.offered) refuse(refusalCode.refused, '优惠券已被抢走了')
    passOn(piece, user)
  })
  shop.on(userInfo.revokeCoupRecord, ({ couponRecordId }, user) => {
    const piece = find(user, couponRecordId)
    if (piece.owner !== user || piece.share !== shareStatus.offered)
      refuse(refusalCode.refused, '优惠券已被领取，不能撤销')
    piece.share = shareStatus.kept
  })
}

/**
 * Has to find other users' pieces too, as receiveCoupon looks up a piece the user doesn't own yet.
 */
const find = (user: User, pieceId: number | string): CouponPiece =>
  findPiece(user, pieceId) ?? refuse(refusalCode.refused, '优惠券不存在')

function tabOf(piece: CouponPiece) {
  // Comes before the date: a piece that is ordered, offered or given stands under Used even when
  // it has expired.
  if (piece.orderId || piece.share !== shareStatus.kept) return 'Used'
  return isOver(piece) ? 'Dated' : 'Unuse'
}
