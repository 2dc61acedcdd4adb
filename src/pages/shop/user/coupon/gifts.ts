import { type CouponRecord, type CouponRecordDetail, type CouponTab, shareStatus } from '@/api/shopCoupon'

type Giving = Pick<CouponRecord, 'IsShare' | 'ShareStatus' | 'IsCounselorShare' | 'OrderId'>

/** What the list says below a coupon of the user about giving it away. */
export function giftRow(
  { IsShare, ShareStatus, IsCounselorShare, OrderId }: Giving,
  tab: CouponTab,
  isCounselor: boolean,
): 'toPatient' | 'patientHasIt' | 'toFriend' | 'offered' | 'friendHasIt' | undefined {
  if (tab === 'Dated') return undefined
  const isGiven = ShareStatus === shareStatus.given
  if (isCounselor && IsCounselorShare) {
    if (tab === 'Unuse') return 'toPatient'
    return isGiven ? 'patientHasIt' : undefined
  }
  if (!IsShare) return undefined
  if (tab === 'Unuse') return IsShare === 1 ? 'toFriend' : undefined
  if (isGiven) return 'friendHasIt'
  return ShareStatus === shareStatus.offered && !['', '0'].includes(OrderId) ? 'offered' : undefined
}

type Gift = Pick<CouponRecordDetail, 'UserId' | 'LoginUserId' | 'ReceiveUserId' | 'ShareStatus'>

/** What a coupon's own page says and offers. `giverId` is who has sent the card that led there; 0 without a card. */
export function giftView({ UserId, LoginUserId, ReceiveUserId, ShareStatus }: Gift, giverId: number) {
  const isViewer = (userId: number) => userId !== 0 && userId === LoginUserId
  // Without a card, the owner has opened their own coupon. The shop names the owner as well.
  const isGiver = !giverId || isViewer(giverId) || isViewer(UserId)
  if (ShareStatus !== shareStatus.given) {
    const headline = ShareStatus === shareStatus.offered && !isGiver ? 'offered' : undefined
    return { headline, action: isGiver ? 'share' : 'take' } as const
  }
  if (isViewer(ReceiveUserId)) return { headline: 'received', action: giverId ? 'use' : undefined } as const
  return { headline: isGiver ? 'taken' : 'late', action: undefined } as const
}
