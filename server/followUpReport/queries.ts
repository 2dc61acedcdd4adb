/*
 * Opens the report page in two ways: a counselor sees the sample patient's latest filled report,
 * another signed-in user the first questionnaire to fill in.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { filledReportsOf, templates } from './data'

const queries: SampleQueries = {
  '/pages/report/report-info/report-info': (user, { users }) => {
    const [report] = filledReportsOf(users.sample('patient'))
    if (user?.role === '1') return { type: 1, dataId: report?.SJBH ?? 0 }
    return user && { type: 0, id: templates[0]?.BBBH ?? 0 }
  },
}
export default queries
