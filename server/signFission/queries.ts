/*
 * Opens the help screen with the sample patient's id, or another patient's for that patient, since
 * `help` refuses oneself.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/activity/sign-fission/sign-fission-help/sign-fission-help': (user, { users }) => {
    const [patient, friend] = [users.sample('patient'), users.patients()[5]]
    return { id: (user === patient && friend ? friend : patient).id }
  },
}
export default queries
