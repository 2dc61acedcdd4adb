import { expect, it } from 'vitest'
import { type CouponTab, shareStatus } from '@/api/shopCoupon'
import { giftRow, giftView } from './gifts'

const { kept, offered, given } = shareStatus
const [counselor, patient] = [true, false]

it.each<
  [
    row: ReturnType<typeof giftRow>,
    tab: CouponTab,
    isCounselor: boolean,
    coupon: Partial<Parameters<typeof giftRow>[0]>,
  ]
>([
  ['toPatient', 'Unuse', counselor, { IsCounselorShare: 1 }],
  ['patientHasIt', 'Used', counselor, { IsCounselorShare: 1, ShareStatus: given }],
  [undefined, 'Used', counselor, { IsCounselorShare: 1 }],
  ['toFriend', 'Unuse', counselor, { IsCounselorShare: 0 }],
  ['toFriend', 'Unuse', patient, { IsCounselorShare: 1 }],
  [undefined, 'Unuse', patient, { IsShare: 0 }],
  [undefined, 'Used', patient, { IsShare: 0, ShareStatus: given }],
  ['offered', 'Used', patient, { ShareStatus: offered, OrderId: 'Z1' }],
  [undefined, 'Used', patient, { ShareStatus: offered, OrderId: '0' }],
  [undefined, 'Used', patient, { ShareStatus: offered }],
  ['friendHasIt', 'Used', patient, { ShareStatus: given }],
  [undefined, 'Dated', patient, { ShareStatus: given }],
  [undefined, 'Dated', counselor, { IsCounselorShare: 1 }],
])('says %s in the list %s (counselor: %s) of %o', (row, tab, isCounselor, coupon) => {
  const all = { IsShare: 1, ShareStatus: kept, IsCounselorShare: 0, OrderId: '', ...coupon }
  expect(giftRow(all, tab, isCounselor)).toBe(row)
})

const [owner, friend, another] = [7, 8, 9]
it.each([
  ['the owner, before', owner, 0, kept, undefined, 'share'],
  ['the owner, while nobody has taken it', owner, 0, offered, undefined, 'share'],
  ['the owner by their own card', owner, owner, offered, undefined, 'share'],
  ['the owner, afterwards', owner, 0, given, 'taken', undefined],
  ['the owner by their own card, afterwards', owner, owner, given, 'taken', undefined],
  ['a friend', friend, owner, offered, 'offered', 'take'],
  ['a friend of an owner who has changed their mind', friend, owner, kept, undefined, 'take'],
  ['the friend who took it', friend, owner, given, 'received', 'use'],
  ['a friend who comes late', another, owner, given, 'late', undefined],
  ['somebody of whom the shop says nothing', 0, owner, given, 'late', undefined],
])('shows a coupon to %s', (_, LoginUserId, giverId, ShareStatus, headline, action) => {
  const ReceiveUserId = ShareStatus === given && LoginUserId ? friend : 0
  expect(giftView({ UserId: owner, LoginUserId, ReceiveUserId, ShareStatus }, giverId)).toEqual({ headline, action })
})
