/*
 * Connects the free order requests to the functions that keep its rules. Handlers read the
 * signed-in counselor's state or give something to the patient named by `ssoid`; refusals come
 * from those functions.
 */
import { freeOrderEndpoints } from '@/api/freeOrder'
import type { LocalServers } from '../core/localServers'
import { giveFreeOrder, giveToPatient, holdsFreeOrder, nextCouponOf, stepsOf } from './data'

/** Counselors give their patients a free meter, or coupons for one. */
export default function freeOrder({ main, store }: LocalServers) {
  // 0 tells that there is no free order to give: the counselor is not approved, or has already
  // given it.
  store.counselors.onGet(freeOrderEndpoints.GetAdminUserFreeOrder, (_, counselor) => ({
    ID: holdsFreeOrder(counselor) ? counselor.id : 0,
  }))
  // The app reads the steps by their places.
  main.counselors.onGet(freeOrderEndpoints.activestep, (_, counselor) => stepsOf(counselor) as never)
  store.counselors.onGet(freeOrderEndpoints.CreateToUserFreeOrder, ({ ssoid }, counselor) =>
    giveFreeOrder(counselor, ssoid),
  )
  // Offers the id that `CreateToUserCoupon` takes back as `couponRecordId`; 0 means that no usable
  // coupon is left.
  store.counselors.onGet(freeOrderEndpoints.GetNotUsedCoupon, (_, counselor) => ({
    CouponRecordId: nextCouponOf(counselor)?.id ?? 0,
  }))
  store.counselors.onGet(freeOrderEndpoints.CreateToUserCoupon, ({ ssoid, couponRecordId }, counselor) =>
    giveToPatient(counselor, ssoid, couponRecordId),
  )
}
