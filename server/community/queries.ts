/*
 * Opens the detail and comment screens with the first sample article, and the author screen with
 * the sample counselor.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/community/community-main/community-detail': () => ({ id: 6001, title: '早餐这样搭配，餐后血糖更平稳' }),
  '/pages/community/community-main/community-add-comment': () => ({ articleid: 6001 }),
  '/pages/community/community-main/community-author-main': (_, { users }) => ({ userid: users.sample('counselor').id }),
}
export default queries
