/*
 * Opens the doctor screen with both ids of the sample counselor.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/doctor/doctor-info/doctor-info': (_, { users }) => {
    const { id, userNumber } = users.sample('counselor')
    return { id: userNumber, docBbsid: id }
  },
}
export default queries
