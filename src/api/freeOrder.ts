import { endpoint } from '@/common/endpoint'
import { type BbsuserId, bbsuserId, type SsoId } from '@/common/ids'
import { isRow, isYes, numbers, placesOf, recordOrNull, type Row, rowOf, textOf, texts } from './answers'

/** The patient to whom the counselor has given the free order. */
interface FreeOrderPatient {
  bbsid: BbsuserId
  name: string
  /** Address of the head picture. */
  headimg: string
  remark: string
}

/** What a counselor has already done with their free order and their coupons. */
interface FreeOrderProgress {
  /** Steps done, in this order: a patient has joined, is chosen, has bought a meter, has measured; the coupons are given. */
  stepsDone: number
  patient?: FreeOrderPatient
  /** Coupons granted, and those of them that have been given away. */
  coupons: { total: number; current: number }
}

/** The server sends the steps under names without a meaning, so their order tells which is which. */
export function readProgress(answer: unknown): FreeOrderProgress {
  const steps = placesOf(Object.values(Array.isArray(answer) ? answer : rowOf(answer)))
  const isDone = steps.map((step) => isYes(step?.isComplete))
  const [, choice, , , coupons = {}] = steps
  return {
    stepsDone: isDone.includes(false) ? isDone.indexOf(false) : isDone.length,
    patient: isDone[1] && isRow(choice?.patient) ? readPatient(choice.patient) : undefined,
    coupons: numbers(coupons, 'total', 'current'),
  }
}

const readPatient = (row: Row): FreeOrderPatient => ({
  bbsid: bbsuserId(textOf(row.bbsid)),
  ...texts(row, 'name', 'headimg', 'remark'),
})

/**
 * New counselors may give one patient a free order, and others a coupon for a meter. The two requests that give something
 * are GETs, but must not be repeated. If their answer is lost, the app asks what has been given.
 */
export const freeOrderEndpoints = {
  /** An `ID` above 0: the counselor holds a free order. */
  GetAdminUserFreeOrder: endpoint.getStore<void, { ID: number } | null>(
    '/AdminUserFreeOrder/GetAdminUserFreeOrder',
    recordOrNull,
  ),
  activestep: endpoint.get<void, FreeOrderProgress>('/Temporary/2022/consultantreister/activestep', readProgress),
  /** Gives the free order to a patient. */
  CreateToUserFreeOrder: endpoint.getStore<{ ssoid: SsoId }>('/AdminUserFreeOrder/CreateToUserFreeOrder'),
  /** The coupon of the activity that is given next; 0 for none. */
  GetNotUsedCoupon: endpoint.getStore<void, { CouponRecordId: number }>('/APICoupon/GetNotUsedCoupon', (answer) =>
    numbers(isRow(answer) ? answer : {}, 'CouponRecordId'),
  ),
  /** Gives a patient a coupon that the counselor owns. */
  CreateToUserCoupon: endpoint.getStore<{ ssoid: SsoId; couponRecordId: number }>('/APICoupon/CreateToUserCoupon'),
}

declare module '@/common/events' {
  interface AppEvents {
    /** A counselor has given a patient the free order or a coupon. */
    CounselorFreeOrderSelectPatientSuccess: NoPayload
  }
}
