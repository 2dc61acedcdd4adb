import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'

function reference(user: User | undefined, { users }: World) {
  const { id: BbsuserId, userNumber: UserId, ssoId: SsoId } = users.sample('patient')
  return user?.role === '1'
    ? { BbsuserId, UserId, SsoId, Workload: 0, UserRemark: '', adminUserId: user.adminUserId }
    : undefined
}

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail': reference,
  '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme': (user, world) => {
    const info = reference(user, world)
    return info && { info }
  },
  '/pages/doctor/patient/doctor-patient-relative/doctor-patient-relative': reference,
  '/pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark': reference,
  '/pages/doctor/patient/doctor-patient-detail-workload-detail/doctor-patient-detail-workload-detail': (
    user,
    world,
  ) => {
    const patient = reference(user, world)
    return patient && { bbsUserId: patient.BbsuserId, count: '128' }
  },
}
export default queries
