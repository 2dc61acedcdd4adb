import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { casesOf } from './caseRecords'

function reference(user: User | undefined, { users }: World) {
  const { id: BbsuserId, userNumber: UserId, ssoId: SsoId } = users.sample('patient')
  return user?.role === '1'
    ? { BbsuserId, UserId, SsoId, Workload: 0, UserRemark: '', adminUserId: user.adminUserId }
    : undefined
}

function caseOwner(user: User | undefined, world: World) {
  const patient = reference(user, world)
  return patient && { bbsUserId: patient.BbsuserId, userId: patient.UserId }
}

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail': reference,
  '/pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme': (user, world) => {
    const info = reference(user, world)
    return info && { info }
  },
  '/pages/doctor/patient/doctor-patient-relative/doctor-patient-relative': reference,
  '/pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark': reference,
  '/pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-add/doctor-patient-plan-suggest-add':
    reference,
  '/pages/doctor/patient/doctor-patient-detail-workload-detail/doctor-patient-detail-workload-detail': (
    user,
    world,
  ) => {
    const patient = reference(user, world)
    return patient && { bbsUserId: patient.BbsuserId, count: '128' }
  },
  '/pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records': caseOwner,
  '/pages/doctor/patient/doctor-patient-detail-detail/doctor-patient-detail-detail': (user, world) => {
    const owner = caseOwner(user, world)
    return owner && { ...owner, caseId: casesOf(world.users.sample('patient'))[0]?.nid, firstLxbh: 4 }
  },
  '/pages/doctor/patient/doctor-patient-detail-detail-add-oral-drug/doctor-patient-detail-detail-add-oral-drug':
    caseOwner,
  '/pages/doctor/patient/doctor-patient-detail-detail-add-injection-drug/doctor-patient-detail-detail-add-injection-drug':
    caseOwner,
}
export default queries
