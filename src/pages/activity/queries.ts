import type { BbsuserId } from '@/common/ids'
import { id, number, oneOf, optional, type QueriesOf, type QueryTable } from '@/platform/query'

export const queries = {
  /** The friend whom the user helps to sign in. */
  '/pages/activity/sign-fission/sign-fission-help/sign-fission-help': { id: id<BbsuserId>() },
  '/pages/activity/counselor-free-order/counselor-free-patient-list': {
    /** "coupon_180" gives a patient the free order, "coupon_100" the coupon that `couponId` names. */
    giveType: oneOf('coupon_180', 'coupon_100'),
    couponId: optional(number()),
  },
} satisfies QueryTable

declare module '@/platform/navigation' {
  interface PageQueries extends QueriesOf<typeof queries> {}
}
