/*
 * Opens the wiki-info page with wikiId 101, the first article of class 1.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/community/wiki-info/wiki-info': () => ({ wikiId: 101 }),
}
export default queries
