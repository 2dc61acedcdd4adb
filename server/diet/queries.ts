/*
 * Supplies the diet pages with sample parameters: a counselor's patient for the list, the user's
 * own latest meal for the other two.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { dietOf } from './data'

/**
 * Gives undefined for users of another role and for patients without records.
 */
function ownMeal(user: User | undefined) {
  const [day] = user?.role === '3' ? dietOf(user) : []
  const meal = day?.dietPeriods[0]
  return meal && { biteInfo: meal, dateInfo: day.ymd, nid: day.nid }
}

const queries: SampleQueries = {
  '/pages/bite/bite-list/bite-list': counselorSees(({ id }) => ({ type: 'doctorManagePatient', BbsuserId: id })),
  '/pages/bite/bite-detail/bite-detail': ownMeal,
  '/pages/bite/bite-add/bite-add': ownMeal,
}
export default queries
