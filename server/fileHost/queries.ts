/*
 * Opens the web page screen with the privacy statement as its sample.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/web/zeph-share/index': () => ({ url: '/local/files/app/3.3.0/PrivacyStatement.html' }),
}
export default queries
