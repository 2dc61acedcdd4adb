/*
 * Opens the free order's patient list for counselors only, giving coupons.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/activity/counselor-free-order/counselor-free-patient-list': (user) =>
    user?.role === '1' ? { giveType: 'coupon_180' } : undefined,
}
export default queries
