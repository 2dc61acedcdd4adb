import { shareStatus } from '@/api/shopCoupon'
import { assortment, testStrips } from '../product/assortment'
import { perOwner, perWorld } from '../world/collections'
import type { SampleAccountName } from '../world/sampleAccounts'
import { daysBefore } from '../world/times'
import { isNew, type User, worldOf } from '../world/users'
import type { World } from '../world/world'

/** What the shop gives away. Money is yuan. */
export interface Coupon {
  id: number
  name: string
  price: number
  /** The least sum for which it can be used; 0 for any. */
  from: number
  /** Ids of the products for which it can be used; empty for all. */
  productIds: readonly number[]
  claimFrom: Date
  claimTo: Date
  usableFrom: Date
  usableTo: Date
  /** How many the shop still has. */
  left: number
  /** Given away by the shop itself, never claimed. */
  isHidden?: boolean
  /** The owner may give it to a friend. */
  isForFriends?: boolean
  /** A counselor may give it to a patient. */
  isForPatients?: boolean
}

/** One user's own piece of a coupon. */
export interface CouponPiece {
  id: number
  coupon: Coupon
  owner: User
  /** See `shareStatus`. */
  share: number
  receiver?: User
  /** The order that it was spent on. */
  orderId: string
}

const meterKit = [104]
const foods = assortment.filter(({ classId }) => classId === 3).map(({ id }) => id)

export const couponsOf = perWorld((world): Coupon[] => {
  const day = (ahead: number) => daysBefore(world.now(), -ahead)
  const coupon = (id: number, name: string, price: number, from: number, more: Partial<Coupon> = {}): Coupon => ({
    id,
    name,
    price,
    from,
    productIds: [],
    claimFrom: day(-20),
    claimTo: day(20),
    usableFrom: day(-20),
    usableTo: day(40),
    left: 500,
    ...more,
  })
  return [
    coupon(5201, '全场满减券', 10, 99),
    coupon(5202, '血糖试条专享券', 15, 120, { productIds: testStrips }),
    coupon(5203, '控糖食品券', 8, 59, { productIds: foods, left: 0 }),
    coupon(5204, '好友分享券', 20, 199, { isHidden: true, isForFriends: true }),
    coupon(5205, '糖友关怀券', 30, 150, { isHidden: true, isForPatients: true }),
    coupon(5206, '试条返券', 12, 100, { isHidden: true, productIds: testStrips }),
    coupon(5208, '新人专享券', 20, 99, { isHidden: true }),
    coupon(5209, '签到达人券', 20, 99, { isHidden: true }),
    coupon(5211, '血糖仪套装抵扣券', 180, 0, { isHidden: true, productIds: meterKit }),
    // What new counselors may give to their patients.
    coupon(5212, '购机优惠券', 100, 0, { isHidden: true, productIds: meterKit, isForPatients: true }),
    coupon(5213, '血糖仪免单券', 298, 0, { isHidden: true, productIds: meterKit }),
    // Rewards for measuring often enough.
    coupon(147, '10元通用优惠券', 10, 50, { isHidden: true }),
    coupon(148, '20元试纸代金券', 20, 60, { isHidden: true, productIds: testStrips }),
    coupon(163, '50元试纸代金券', 50, 100, { isHidden: true, productIds: testStrips }),
    coupon(146, '100元试纸代金券', 100, 120, { isHidden: true, productIds: testStrips }),
    coupon(5207, '新春无门槛券', 5, 0, { isHidden: true, usableFrom: day(-60), usableTo: day(-5) }),
  ]
})

/** Every piece by its id, since friends ask for somebody else's piece. */
const allPieces = perWorld(() => new Map<number, CouponPiece>())

interface Sample extends Partial<Pick<CouponPiece, 'share' | 'orderId' | 'receiver'>> {
  couponId: number
}

function samplesFor(user: User, { users }: World): Sample[] {
  const unused = (...ids: number[]): Sample[] => ids.map((couponId) => ({ couponId }))
  const given = (couponId: number, name: SampleAccountName): Sample => ({
    couponId,
    share: shareStatus.given,
    receiver: users.sample(name),
  })
  if (user.role === '1') {
    if (isNew(user)) return []
    return [
      ...unused(5205, 5204, 5207),
      given(5205, 'patient'),
      ...unused(5212, 5212, 5212, 5212),
      given(5212, 'patient'),
    ]
  }
  if (isNew(user)) return unused(5208, 5202) // the gifts that the shop promises to new users
  return [
    ...unused(5201, 5204, 5202, 5207),
    { couponId: 5204, share: shareStatus.offered },
    given(5204, 'counselor'),
    { couponId: 5202, orderId: 'D20260918' }, // of an order that the user has deleted
  ]
}

const keptPiecesOf = perOwner((user: User, world): CouponPiece[] =>
  samplesFor(user, world).flatMap(({ couponId, ...state }, index) => {
    const coupon = couponsOf(world).find(({ id }) => id === couponId)
    return coupon ? [Object.assign(newPiece(user, coupon, user.id * 100 + index), state)] : []
  }),
)

function newPiece(owner: User, coupon: Coupon, id: number): CouponPiece {
  const piece = { id, coupon, owner, share: shareStatus.kept, orderId: '' }
  allPieces(worldOf(owner)).set(id, piece)
  return piece
}

/** The pieces that a user has or had, the latest first. */
export const piecesOf = (user: User): readonly CouponPiece[] => keptPiecesOf(user)

export const findPiece = (user: User, pieceId: number | string): CouponPiece | undefined =>
  allPieces(worldOf(user)).get(Number(pieceId))

/** Coupons that the shop gives for something, such as a payment, can be used from that moment on. */
export const giveCoupon = (user: User, coupon: Coupon): CouponPiece =>
  addPiece(user, coupon.isHidden ? { ...coupon, usableFrom: worldOf(user).now() } : coupon)

function addPiece(user: User, coupon: Coupon): CouponPiece {
  const pieces = keptPiecesOf(user)
  const piece = newPiece(user, coupon, worldOf(user).nextId())
  pieces.unshift(piece)
  return piece
}

/** The piece is the receiver's from now on; its first owner still sees to whom it went. */
export function passOn(piece: CouponPiece, receiver: User): void {
  Object.assign(piece, { share: shareStatus.given, receiver })
  addPiece(receiver, piece.coupon)
}

export const isOver = ({ coupon, owner }: CouponPiece): boolean => worldOf(owner).now() > coupon.usableTo

/** Neither spent nor on its way to somebody else, and neither too early nor too late. */
export const isUsable = (piece: CouponPiece): boolean =>
  !piece.orderId
  && piece.share === shareStatus.kept
  && !isOver(piece)
  && worldOf(piece.owner).now() >= piece.coupon.usableFrom

/** Products with what they cost in an order, in yuan. */
type Sums = readonly { productId: number; yuan: number }[]

export function fits({ productIds, from }: Coupon, sums: Sums): boolean {
  const sum = sums
    .filter(({ productId }) => !productIds.length || productIds.includes(productId))
    .reduce((total, { yuan }) => total + yuan, 0)
  return sum > 0 && sum >= from
}

export function canClaim(user: User, coupon: Coupon): boolean {
  const now = worldOf(user).now()
  return (
    !coupon.isHidden
    && coupon.left > 0
    && now >= coupon.claimFrom
    && now <= coupon.claimTo
    && !piecesOf(user).some((piece) => piece.coupon === coupon)
  )
}

/** Yuan that the best coupon would take off a product: one that the user has, or could claim. */
export function bestCouponFor(user: User, { id: productId }: { id: number }, yuan: number): number {
  const own = piecesOf(user).filter(isUsable)
  const claimable = couponsOf(worldOf(user)).filter((coupon) => canClaim(user, coupon))
  const prices = [...own.map(({ coupon }) => coupon), ...claimable]
    .filter((coupon) => fits(coupon, [{ productId, yuan }]))
    .map(({ price }) => price)
  return Math.max(0, ...prices)
}
