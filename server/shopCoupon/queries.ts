/*
 * Opens the coupon detail page on the user's latest piece of a coupon meant for friends.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { piecesOf } from './data'

const queries: SampleQueries = {
  '/pages/shop/user/coupon/detail': (user) => {
    const piece = user && piecesOf(user).find(({ coupon }) => coupon.isForFriends)
    return piece && { couponRecordId: piece.id }
  },
}
export default queries
