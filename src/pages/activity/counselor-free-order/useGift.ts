import { freeOrderEndpoints } from '@/api/freeOrder'
import type { PatientSummary } from '@/api/patientGroup'
import { shareStatus } from '@/api/shopCoupon'
import { userInfo } from '@/api/userInfo'
import { doubtsOf } from '@/common/doubts'
import { events } from '@/common/events'
import { mayBeDone, networkProblem, RequestFailure } from '@/common/failure'
import { sameId } from '@/common/ids'
import * as loading from '@/common/loading'
import { makeSure } from '@/common/makeSure'
import { get, getStore, postShop } from '@/common/request'
import { checkEmpty } from '@/common/storage'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** What the counselor gives to one patient: the coupon `couponRecordId`, or without it the free order. */
interface Gift {
  couponRecordId?: number
  patient: Pick<PatientSummary, 'BbsuserId' | 'SsoId'>
}

/**
 * Gifts whose answer was lost. When the counselor soon gives the same again, on any screen, the app first asks the
 * server whether the earlier one has arrived.
 */
const doubts = doubtsOf<Gift>('gift')

const words = (isCoupon: boolean) =>
  isCoupon
    ? {
        question: '是否确认把优惠券赠送给',
        warning: '？ 优惠券赠送后不可取消个更改',
        success: '已成功把优惠券送给',
        failure: '赠送优惠券失败 ',
      }
    : {
        question: '是否确认把免单机会给',
        warning: '？ 免单机会设置后不可取消个更改',
        success: '已成功把免单机会送给',
        failure: '赠送免单机会失败 ',
      }

export const nameOf = ({ UserName, UserRemark }: PatientSummary): string =>
  `${UserName ?? ''}${UserRemark ? `（${UserRemark}）` : ''}`

/** These GET requests act: each is sent only once for a confirmation. */
const give = ({ couponRecordId, patient: { SsoId: ssoid } }: Gift): Promise<void> =>
  couponRecordId === undefined
    ? getStore(freeOrderEndpoints.CreateToUserFreeOrder, { ssoid })
    : getStore(freeOrderEndpoints.CreateToUserCoupon, { ssoid, couponRecordId })

async function hasArrived({ couponRecordId, patient }: Gift): Promise<boolean> {
  if (couponRecordId === undefined)
    return sameId((await get(freeOrderEndpoints.activestep)).patient?.bbsid, patient.BbsuserId)
  return (await couponOf(couponRecordId))?.ShareStatus === shareStatus.given
}

const couponOf = async (couponRecordId: number) =>
  (await postShop(userInfo.couponDetail, { couponRecordId, shareUserId: 0 }))[0]

/** A second try may bring another copy of the same coupon, which has a record id of its own. */
async function isSameWish(one: Gift, other: Gift): Promise<boolean> {
  const [a, b] = [one.couponRecordId, other.couponRecordId]
  if (!sameId(one.patient.SsoId, other.patient.SsoId)) return false
  if (a === undefined || b === undefined || a === b) return a === b
  const [coupon, next] = await Promise.all([couponOf(a), couponOf(b)])
  return coupon?.CouponId === next?.CouponId
}

async function giveOnce(gift: Gift): Promise<void> {
  const kept = doubts.all()
  const areSame = await Promise.all(kept.map((doubt) => isSameWish(doubt, gift)))
  const earlier = kept.filter((_, place) => areSame[place])
  /** A coupon goes to one patient only. If this one gets it, earlier tries to give it to others have failed. */
  const ofSameCoupon = kept.filter(
    ({ couponRecordId }, place) => !areSame[place] && couponRecordId === gift.couponRecordId,
  )
  const haveArrived = await Promise.all(earlier.map(hasArrived))
  doubts.drop(...earlier)
  if (haveArrived.includes(true)) return

  doubts.drop(...ofSameCoupon)
  const sent = doubts.keep(gift)
  try {
    await makeSure(
      () => give(gift),
      () => hasArrived(gift),
    )
  } catch (failure) {
    if (!mayBeDone(failure)) {
      doubts.drop(sent)
      ofSameCoupon.forEach(doubts.keep)
    }
    throw failure
  }
  doubts.drop(sent)
}

/** Gives a patient the counselor's free order or, with its record, a coupon; then the screen closes. */
export function useGift(couponRecordId?: number) {
  const screen = useScreen()
  const { question, warning, success, failure: failed } = words(couponRecordId !== undefined)

  const [giveTo, isGiving] = useAction(async (patient: PatientSummary) => {
    const { BbsuserId, SsoId } = patient // the phone keeps nothing else of the patient
    if (checkEmpty(SsoId)) return toast.show('未绑定手机号,该功能不可用')
    const name = nameOf(patient)
    if (!(await screen.showModal({ title: '提示', content: `${question}${name}${warning}` }))) return
    try {
      await loading.show('赠送中', giveOnce({ couponRecordId, patient: { BbsuserId, SsoId } }))
    } catch (failure) {
      if (!(failure instanceof RequestFailure)) throw failure
      if (mayBeDone(failure)) tellOthers()
      if (!screen.isOpen()) throw failure
      const reason = failure.text || (mayBeDone(failure) ? networkProblem : '')
      await screen.showModal({ title: '赠送失败', content: `${failed}${reason}`, showCancel: false })
      return
    }
    tellOthers()
    await screen.showModal({ title: '赠送成功', content: `${success}${name}`, showCancel: false })
    screen.close()
  })

  function tellOthers(): void {
    events.emit('CounselorFreeOrderSelectPatientSuccess', {})
    if (couponRecordId !== undefined) events.emit('COUPON_CHANGE', {})
  }

  return { giveTo, isGiving }
}
