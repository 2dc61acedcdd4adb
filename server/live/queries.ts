/*
 * Opens the live screen on room 8101, which is on air.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/community/live-info/live-info': () => ({ ID: 8101 }),
}
export default queries
