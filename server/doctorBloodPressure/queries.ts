import { pressuresOf } from '../bloodPressure/data'
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-bloodpressure-list/doctor-patient-bloodpressure-list': (user, { users }) =>
    user?.role === '1' ? { bbsuserid: users.sample('patient').id } : undefined,
  '/pages/doctor/patient/doctor-patient-bloodpressure-info/doctor-patient-bloodpressure-info': (user, { users }) =>
    user?.role === '1' ? { info: pressuresOf(users.sample('patient'))[0] } : undefined,
}
export default queries
