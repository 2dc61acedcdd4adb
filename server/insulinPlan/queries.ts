import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { insulinOrdersOf } from './data'

const ofPatient = (user: User | undefined, { users }: World) => {
  const { id: BbsuserId, userNumber: UserId, name } = users.sample('patient')
  return user?.role === '1' ? { BbsuserId, UserId, name } : undefined
}

const queries: SampleQueries = {
  '/pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce': () => ({
    ReviewState: -1,
  }),
  '/pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main': ofPatient,
  '/pages/doctor/insulin-decision-ai/insulin-personal-Info/insulin-personal-Info': ofPatient,
  '/pages/doctor/insulin-decision-ai/insulin-decision-list/insulin-decision-list': ofPatient,
  '/pages/doctor/insulin-decision-ai/insulin-decision-insert/insulin-decision-insert': ofPatient,
  '/pages/doctor/insulin-decision-ai/insulin-decision-info/insulin-decision-info': (user, { users }) => {
    const [insulinInfo] = insulinOrdersOf(users.sample('patient'))
    return user?.role === '1' && insulinInfo ? { insulinInfo } : undefined
  },
}
export default queries
