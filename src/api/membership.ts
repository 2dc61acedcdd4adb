import { endpoint } from '@/common/endpoint'
import {
  flagOf,
  idOf,
  innerRowsOf,
  isYes,
  numberOf,
  numbers,
  type Row,
  rowOf,
  rowsOf,
  textOf,
  texts,
  withTexts,
} from './answers'
import type { Yuan } from './priceUtil'

/** A user's paid membership. */
export interface PlusMembership {
  UserMembershipNid: string | number
  MembershipTypeName: string
  /** Start and end are shown as the server has written them. */
  MembershipStart: string
  MembershipEnd: string
  /** Shown with the end; may be empty. */
  CardName: string
  IsExpired: boolean
}

/** A way to buy the membership. */
export interface PlusOpenActivity {
  /** The shop's product that a buyer orders for it; 0 for none. */
  ProductId: number
  MembershipName: string
  /** See `hospitalOffer`. */
  OpenWayId: number
  /** Below 0 for no special price. */
  BargainPrice: number
  OriginalPrice: Yuan
  Benefits: PlusBenefit[]
}

/** `OpenWayId` of an offer that is reserved for hospitals. */
export const hospitalOffer = 3

interface PlusBenefit {
  /** See `couponBenefit`. */
  BenefitId: number
  BenefitName: string
  /** Address of its picture. */
  BenefitBgImg: string
  RebateCoupons: PlusRebateCoupon[]
}

/** `BenefitId` of the coupons that come with the membership. */
export const couponBenefit = 6

export interface PlusRebateCoupon {
  CouponMoney: Yuan
  CouponName: string
  CouponExplain: string
}

const readBenefit = (row: Row): PlusBenefit => ({
  ...numbers(row, 'BenefitId'),
  ...texts(row, 'BenefitName', 'BenefitBgImg'),
  RebateCoupons: innerRowsOf(row.RebateCoupons).map((coupon) =>
    texts(coupon, 'CouponMoney', 'CouponName', 'CouponExplain'),
  ),
})

const readOffer = (row: Row): PlusOpenActivity => ({
  ...numbers(row, 'ProductId', 'OpenWayId'),
  ...texts(row, 'MembershipName', 'OriginalPrice'),
  BargainPrice: numberOf(row.BargainPrice) ?? -1,
  Benefits: innerRowsOf(row.Benefits).map(readBenefit),
})

/** The paid membership. */
export const membershipEndpoints = {
  getOpenActivity: endpoint.getNew<void, PlusOpenActivity[]>('/Membership/getOpenActivity', (answer) =>
    rowsOf(answer).map(readOffer),
  ),
  /** Whether this user may buy it. */
  canOpenActivity: endpoint.getNew<void, boolean>('/Membership/canOpenActivity', flagOf),
  /** null for a user who never had one. */
  getUserPlusMembership: endpoint.getNew<void, PlusMembership | null>('/Membership/getUserPlusMembership', (answer) => {
    if (!Object.keys(answer ?? {}).length) return null
    const row = rowOf(answer)
    return {
      ...withTexts(row, 'MembershipTypeName', 'MembershipStart', 'MembershipEnd', 'CardName'),
      UserMembershipNid: idOf(row.UserMembershipNid),
      IsExpired: isYes(row.IsExpired),
    }
  }),
}

interface OfferPrice {
  now: string
  /** The price without the offer; empty if it is the same. */
  usual: string
}

/** What an offer costs, as its card says it. */
export function priceOf({ OpenWayId, BargainPrice, OriginalPrice }: PlusOpenActivity): OfferPrice {
  const usual = `${textOf(OriginalPrice) || '--'}元`
  if (BargainPrice < 0) return { now: usual, usual: '' }
  return { now: BargainPrice === 0 && OpenWayId === hospitalOffer ? '限时免费' : `${BargainPrice}元`, usual }
}

declare module '@/common/events' {
  interface AppEvents {
    /** A membership was paid for. */
    OPEN_QUORVELPLUS_SUCCESS: NoPayload
  }
}
