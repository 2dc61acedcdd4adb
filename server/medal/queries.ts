/*
 * Supplies the queries for the two medal screens from the user at hand. Without a user both are
 * undefined.
 */
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { medalWallOf } from './data'

const queries: SampleQueries = {
  '/pages/doctor/medal/medal-wall/medal-wall': (user: User | undefined) =>
    user && { userInfo: { name: user.name, headimg: user.avatar } },
  '/pages/doctor/medal/medal-detail/medal-detail': (user: User | undefined) => {
    // The first medal on the wall, whether won or not.
    const [medal] = user ? medalWallOf(user) : []
    return medal && { id: medal.id }
  },
}
export default queries
