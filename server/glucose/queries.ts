/*
 * Gives the page for changing a reading the xtbh of the patient's newest one, or nothing when
 * there is no reading.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { newestFirst, readingsOf } from './data'

const queries: SampleQueries = {
  '/pages/glucose/glucose-alter/glucose-alter'(user, { users }) {
    const patient = user?.role === '1' ? users.sample('patient') : user // a counselor corrects a patient's reading
    // Sorts a copy, leaving the stored array alone.
    const [latest] = patient ? [...readingsOf(patient)].sort(newestFirst) : []
    return latest && { xtbh: latest.xtbh }
  },
}
export default queries
