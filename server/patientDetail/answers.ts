import { patientDetailEndpoints } from '@/api/patientDetail'
import { patientInfo } from '@/api/patientInfo'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { profileOf } from './data'

/** One patient as the counselor sees him. */
export default function patientDetail({ newApi: { counselors }, world }: LocalServers) {
  counselors.onGet(patientDetailEndpoints.PatientDetail, ({ bbsid, UserID }, counselor) => [
    profileOf(patientFor(counselor, { BbsuserId: bbsid, UserId: UserID }), counselor),
  ])
  counselors.onGet(
    patientInfo.getPatientSso,
    ({ bbsid }, counselor) => patientFor(counselor, { BbsuserId: bbsid }).ssoId,
  )
  counselors.onGet(patientDetailEndpoints.getBindConsultantInfo, ({ bbsid }, counselor) => {
    const { counselorId } = patientFor(counselor, { BbsuserId: bbsid })
    return { doc_name: world.users.all.find(({ id }) => id === counselorId)?.name ?? '' }
  })
}
