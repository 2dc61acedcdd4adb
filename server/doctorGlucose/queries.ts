import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'

function ofPatient(user: User | undefined, { users }: World) {
  const { id: BbsuserId, userNumber } = users.sample('patient')
  return user?.role === '1' ? { BbsuserId, UserId: userNumber, yhbh: userNumber } : undefined
}

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-list-by-more/doctor-patient-glucose-list-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-line-by-more/doctor-patient-glucose-line-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-table-by-more/doctor-patient-glucose-table-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-patient-glucose-statistics/doctor-patient-glucose-statistics': ofPatient,
}
export default queries
