/*
 * Supplies sample parameters for the question page, using the first recommended id.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/community/question/question-info/question-info': () => ({ id: 6003, score: 10 }),
}
export default queries
