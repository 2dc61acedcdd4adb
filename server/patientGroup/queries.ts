import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'

function ofPatient(user: User | undefined, { users }: World) {
  const { id: BbsuserId, userNumber: UserId, name } = users.sample('patient')
  return user?.role === '1' ? { BbsuserId, UserId, name } : undefined
}

const toPatient = (user: User | undefined, { users }: World) =>
  user?.role === '1' ? { selectData: [users.sample('patient').id], dataType: 1 as const } : undefined

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-manage/doctor-patient-manage': ofPatient,
  '/pages/doctor/patient/doctor-patient-manage-group/doctor-patient-manage-group': ofPatient,
  '/pages/doctor/patient/doctor-patient-more/doctor-patient-more': (user: User | undefined) =>
    user?.role === '1' ? { wayId: 5, wayName: '我的患者' } : undefined,
  '/pages/doctor/patient/doctor-select-patient/doctor-select-patient': (user: User | undefined) =>
    user?.role === '1' ? { type: 0 } : undefined,
  '/pages/doctor/patient/doctor-mass-message/doctor-mass-message': toPatient,
  '/pages/doctor/patient/doctor-select-report/doctor-select-report': toPatient,
}
export default queries
