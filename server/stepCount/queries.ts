/*
 * Supplies the query with which a sample of the sport detail page opens, taken from the signed-in
 * counselor's own patients.
 */
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { stepsOf } from './data'

const queries: SampleQueries = {
  '/pages/doctor/sports/patient-sport-detail/patient-sport-detail': (user: User | undefined, { users }: World) => {
    // Without a counselor this is false, and without a linked patient undefined; either way there
    // is no query.
    const patient = user?.role === '1' && users.patientsOf(user).find((one) => stepsOf(one).unionid)
    return patient ? { isMe: false, unionid: stepsOf(patient).unionid } : undefined
  },
}
export default queries
