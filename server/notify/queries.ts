/*
 * Supplies the parameters with which two detail pages can be opened, taken from the user's own
 * data.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { lettersOf, noticesOf } from './data'

const queries: SampleQueries = {
  '/pages/notify/notify-details': (user) => {
    // The second notice of kind 4; without a user or such a notice the result is undefined.
    const notice = user && noticesOf(user).filter(({ kind }) => kind === 4)[1]
    return notice && { sysData: { ID: notice.ID, Message: notice.Message, PDate: notice.PDate } }
  },
  '/pages/notify/notify-duolin/notify-letter-details': (user, world) => {
    const letter = lettersOf(world).find(({ to }) => to === user?.id)
    return letter && { toUserId: letter.from }
  },
}
export default queries
