import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { dietOf } from './data'

function ownMeal(user: User | undefined) {
  const [day] = user?.role === '3' ? dietOf(user) : []
  const meal = day?.dietPeriods[0]
  return meal && { biteInfo: meal, dateInfo: day.ymd, nid: day.nid }
}

const queries: SampleQueries = {
  '/pages/bite/bite-list/bite-list': (user: User | undefined, { users }: World) =>
    user?.role === '1' ? { type: 'doctorManagePatient', BbsuserId: users.sample('patient').id } : undefined,
  '/pages/bite/bite-detail/bite-detail': ownMeal,
  '/pages/bite/bite-add/bite-add': ownMeal,
}
export default queries
