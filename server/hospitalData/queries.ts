import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'

const ofPatient = (user: User | undefined, { users }: World) =>
  user?.role === '1' ? { yhbh: users.sample('patient').id } : undefined

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-list-by-more/doctor-hospital-glucose-list-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-table-by-more/doctor-hospital-glucose-table-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-line-by-more/doctor-hospital-glucose-line-by-more':
    ofPatient,
}
export default queries
