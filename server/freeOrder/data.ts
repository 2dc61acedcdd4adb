/*
 * Keeps the rules for what a counselor can give: one free order, and the meter coupons that the
 * counselor owns. Giving the order fills the record in `freeOrderOf`, from which `holdsFreeOrder`
 * and `stepsOf` then read. Coupons change hands through the coupon module, and `stepsOf` works
 * progress out anew on each call.
 */
import { shareStatus } from '@/api/shopCoupon'
import { sameId, type SsoId } from '@/common/ids'
import { refusalCode, refuse } from '../core/refuse'
import { readingsOf } from '../glucose/data'
import { careOf } from '../patientGroup/care'
import { type CouponPiece, couponsOf, findPiece, giveCoupon, isUsable, passOn, piecesOf } from '../shopCoupon/data'
import { perOwner } from '../world/collections'
import { type Counselor, isApproved, type Patient, worldOf } from '../world/users'

/** Coupons by their ids: one pays the whole meter, the other a part of it. */
const freeMeterId = 5213
const meterCouponId = 5212

/** The patient to whom a counselor has given the free order, and the coupon that came with it. */
export const freeOrderOf = perOwner((_counselor: Counselor): { patient?: Patient; piece?: CouponPiece } => ({}))

/**
 * An approved counselor has the order until a patient is recorded; that record is what uses it up.
 */
export const holdsFreeOrder = (counselor: Counselor): boolean =>
  isApproved(counselor) && !freeOrderOf(counselor).patient

const meterCouponsOf = (counselor: Counselor): CouponPiece[] =>
  piecesOf(counselor).filter(({ coupon }) => coupon.id === meterCouponId)

/**
 * Takes the first usable piece, so coupons already given or expired are passed over.
 */
export const nextCouponOf = (counselor: Counselor): CouponPiece | undefined => meterCouponsOf(counselor).find(isUsable)

export function stepsOf(counselor: Counselor) {
  const { patient, piece } = freeOrderOf(counselor)
  const coupons = meterCouponsOf(counselor)
  // With three coupons and two given, the step shows 2 of 3 and stays open. Owning none does not
  // count as complete.
  const given = coupons.filter(({ share }) => share === shareStatus.given)
  // The purchase shows on the coupon: its piece carries an order id once the meter is bought. The
  // readings step also waits for this, so earlier readings alone do not complete it.
  const hasBought = !!piece?.orderId
  return {
    scan: { isComplete: worldOf(counselor).users.patientsOf(counselor).length > 0 },
    choice: {
      isComplete: !!patient,
      patient: patient && {
        bbsid: patient.id,
        name: patient.name,
        headimg: patient.avatar,
        remark: careOf(patient).remark,
      },
    },
    purchase: { isComplete: hasBought },
    readings: { isComplete: hasBought && !!patient && readingsOf(patient).length > 0 },
    coupons: {
      isComplete: coupons.length > 0 && given.length === coupons.length,
      total: coupons.length,
      current: given.length,
    },
  }
}

export function giveFreeOrder(counselor: Counselor, ssoId: SsoId): void {
  const patient = patientBy(counselor, ssoId)
  if (!holdsFreeOrder(counselor)) refuse(refusalCode.refused, '您没有可用的免单机会')
  const coupon = couponsOf(worldOf(counselor)).find(({ id }) => id === freeMeterId)
  // Fills the kept record in place, so `perOwner` has to return the same object each time. From
  // here on a second attempt is refused.
  Object.assign(freeOrderOf(counselor), { patient, piece: coupon && giveCoupon(patient, coupon) })
}

export function giveToPatient(counselor: Counselor, ssoId: SsoId, pieceId: string): void {
  const patient = patientBy(counselor, ssoId)
  const piece = findPiece(counselor, pieceId)
  // A missing piece, one of another owner and one not meant for patients get the same answer. The
  // owner is compared by identity.
  if (piece?.owner !== counselor || !piece.coupon.isForPatients) refuse(refusalCode.refused, '优惠券不存在')
  if (!isUsable(piece)) refuse(refusalCode.refused, '该优惠券已送出或已过期')
  passOn(piece, patient)
}

/** Looks among all patients: counselors also give to those whom colleagues have opened to the team. */
function patientBy(counselor: Counselor, ssoId: SsoId): Patient {
  const patient = worldOf(counselor)
    .users.patients()
    .find((one) => sameId(one.ssoId, ssoId))
  return patient ?? refuse(refusalCode.refused, '患者不存在')
}
