/*
 * Gives sample query parameters for the scale screens, keyed by screen path. Those for the record
 * list and detail depend on who is signed in, since a counselor is shown the sample patient's
 * data.
 */
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { foundScale, weighingsOf } from './data'

/** Whose weighings the screen shows: a counselor looks at those of a patient. */
const owner = (user: User | undefined, { users }: World) => (user?.role === '1' ? users.sample('patient') : user)

const queries: SampleQueries = {
  '/pages/ppscale/ppscale-data-list/ppscale-data-list': (user, world) =>
    user?.role === '1' ? { type: 'doctorManagePatient', BbsuserId: world.users.sample('patient').id } : {},
  '/pages/ppscale/ppscale-data-detail/ppscale-data-detail'(user, world) {
    const patient = owner(user, world)
    // The list is newest first, so item 0 is the latest. Without a user or weighings the result is
    // undefined.
    const latest = patient && weighingsOf(patient)[0]
    return latest && { id: latest.id }
  },
  '/pages/ppscale/ppscale-device-bind/ppscale-device-bind': () => ({ searchType: 0 }),
  '/pages/ppscale/ppscale-device-info/ppscale-device-info': () => foundScale,
}
export default queries
