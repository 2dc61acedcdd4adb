/*
 * Hands the id supplied by counselorSees to the laboratory list screen as bbsid.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/body-physical/body-physical-list/body-physical-list': counselorSees(({ id }) => ({ bbsid: id })),
}
export default queries
