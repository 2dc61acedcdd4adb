/*
 * Maps screen paths of the insulin assistant to functions that build the query for the screen.
 * Entries that concern a patient wrap their function in counselorSees; the introduction gets a
 * fixed ReviewState of -1 instead.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import { insulinOrdersOf } from './data'

const named = counselorSees(({ id, userNumber, name }) => ({ BbsuserId: id, UserId: userNumber, name }))

const queries: SampleQueries = {
  '/pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce': () => ({
    ReviewState: -1,
  }),
  '/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main': named,
  '/pages/doctor/insulin-decision-ai/insulin-personal-Info/insulin-personal-Info': named,
  '/pages/doctor/insulin-decision-ai/insulin-decision-list/insulin-decision-list': named,
  '/pages/doctor/insulin-decision-ai/insulin-decision-insert/insulin-decision-insert': counselorSees(
    ({ id, name }) => ({ BbsuserId: id, name }),
  ),
  '/pages/doctor/insulin-decision-ai/insulin-decision-info/insulin-decision-info': counselorSees((patient) => {
    // A new patient has no orders, so both this value and the query are undefined. Otherwise it is
    // the first dose of the latest day, 12 U at 22:10.
    const [insulinInfo] = insulinOrdersOf(patient)
    return insulinInfo && { insulinInfo }
  }),
}
export default queries
