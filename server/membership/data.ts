/*
 * Holds the membership offers and the membership each user has, and turns both into the records
 * the app expects. An order leads to openMembership, which finds the offer by the product of the
 * first line, extends or begins the buyer's membership and hands out the offer's coupons. The same
 * table thus decides what is shown, how long it runs and what comes with it.
 */
import { couponBenefit, hospitalOffer, type PlusMembership, type PlusOpenActivity } from '@/api/membership'
import { couponsOf, giveCoupon } from '../shopCoupon/data'
import type { Order } from '../shopOrder/order'
import { perOwner } from '../world/collections'
import { dayText, daysBefore } from '../world/times'
import { isNew, type User, worldOf } from '../world/users'
import type { World } from '../world/world'

/**
 * One product on sale as a membership; its productId is what ties an order back to the offer.
 */
interface Offer {
  productId: number
  name: string
  days: number
  /** Yuan; below 0 for no special price. */
  bargain: number
  usual: number
  /**
   * The value hospitalOffer hides the offer from users without a counselor.
   */
  openWay: number
  benefits: readonly (keyof typeof benefits)[]
  couponIds: readonly number[]
}

/**
 * Id and name of each benefit. The key is also part of the picture's file name, so renaming one
 * means renaming its file.
 */
const benefits = {
  report: [1, '血糖周报'],
  remind: [2, '异常提醒'],
  family: [3, '家人共管'],
  counselor: [4, '优先咨询'],
  storage: [5, '数据永久保存'],
} as const

const offers: readonly Offer[] = [
  {
    productId: 8601,
    name: '年卡会员',
    days: 365,
    bargain: 199,
    usual: 365,
    openWay: 1,
    benefits: ['report', 'remind', 'family', 'counselor', 'storage'],
    couponIds: [148, 147],
  },
  {
    productId: 8602,
    name: '季卡会员',
    days: 90,
    bargain: 68,
    usual: 99,
    openWay: 1,
    benefits: ['report', 'remind', 'family', 'storage'],
    couponIds: [147],
  },
  { productId: 8603, name: '月卡会员', days: 30, bargain: -1, usual: 33, openWay: 1, benefits: ['report', 'remind', 'storage'], couponIds: [] }, // prettier-ignore
  { productId: 8604, name: '医院专享年卡', days: 365, bargain: 0, usual: 365, openWay: hospitalOffer, benefits: ['report', 'remind', 'family', 'counselor', 'storage'], couponIds: [] }, // prettier-ignore
]

/**
 * Valid until just before the end: at that very moment it counts as expired.
 */
interface Membership {
  id: number
  name: string
  start: Date
  end: Date
}

/** A patient with a profile has paid for a year. */
export const membershipOf = perOwner((user: User, world): { present?: Membership } => {
  if (user.role === '1' || isNew(user)) return {}
  // 100 days ago to 265 days ahead, together the 365 days of a yearly card.
  const [start, end] = [daysBefore(world.now(), 100), daysBefore(world.now(), -265)]
  return { present: { id: 8800 + user.id, name: '年卡会员', start, end } }
})

export const mayBuy = ({ role }: User): boolean => role === '3'

/**
 * Null means that there is no membership at all; one that has run out is still returned, marked by
 * IsExpired.
 */
export function membershipRecord(user: User): PlusMembership | null {
  const { present } = membershipOf(user)
  return present
    ? {
        UserMembershipNid: present.id,
        MembershipTypeName: present.name,
        CardName: '',
        MembershipStart: dayText(present.start),
        MembershipEnd: dayText(present.end),
        IsExpired: worldOf(user).now() >= present.end,
      }
    : null
}

/** The hospitals' offer is only for patients with a counselor. */
export const offersFor = (world: World, user: User | undefined): PlusOpenActivity[] =>
  offers
    .filter(({ openWay }) => openWay !== hospitalOffer || (user?.role === '3' && !!user.counselorId))
    .map((offer) => ({
      ProductId: offer.productId,
      MembershipName: offer.name,
      OpenWayId: offer.openWay,
      BargainPrice: offer.bargain,
      OriginalPrice: offer.usual,
      Benefits: [
        ...offer.benefits.map((key) => {
          const [BenefitId, BenefitName] = benefits[key]
          const BenefitBgImg = `/local/files/app/img/quorvel_plus/benefit_${key}.png`
          return { BenefitId, BenefitName, BenefitBgImg, RebateCoupons: [] }
        }),
        ...(offer.couponIds.length
          ? [
              {
                BenefitId: couponBenefit,
                BenefitName: '会员礼券',
                BenefitBgImg: '',
                RebateCoupons: couponsIn(world, offer).map(({ name, price, from }) => ({
                  CouponMoney: price,
                  CouponName: name,
                  CouponExplain: `满${from}元可用`,
                })),
              },
            ]
          : []),
      ],
    }))

/**
 * Keeps the order of the offer's ids and skips those for which the shop has no coupon.
 */
const couponsIn = (world: World, { couponIds }: Offer) =>
  couponIds.flatMap((couponId) => couponsOf(world).find(({ id }) => id === couponId) ?? [])

/**
 * Accepts the id as number or text. Undefined tells the caller that the product is not a
 * membership.
 */
export const findOffer = (productId: number | string): Offer | undefined =>
  offers.find((offer) => offer.productId === Number(productId))

/** Begins the paid membership, or adds its days to the present one. */
export function openMembership({ buyer, lines }: Order): void {
  // Only the first line counts. An order without lines falls back to 0, which no offer has.
  const offer = findOffer(lines[0]?.productId ?? 0)
  if (!offer) return
  // The object kept for the buyer; assigning its present below is what stores the new membership.
  const kept = membershipOf(buyer)
  const now = worldOf(buyer).now()
  // An end equal to now is no longer running, in step with IsExpired.
  const isRunning = kept.present && kept.present.end > now
  // A running membership keeps its first day; one that has run out starts over today.
  const start = isRunning && kept.present ? kept.present.start : now
  // Counting from the old end preserves days already paid for: with 265 left, a card of 90 days
  // leaves 355.
  const from = isRunning && kept.present ? kept.present.end : now
  // The negated days move the date forward. Name and id are those of the new purchase, even when
  // it extends an older card.
  kept.present = { id: worldOf(buyer).nextId(), name: offer.name, start, end: daysBefore(from, -offer.days) }
  // Extending brings the coupons again, just as a first purchase does.
  for (const coupon of couponsIn(worldOf(buyer), offer)) giveCoupon(buyer, coupon)
}
