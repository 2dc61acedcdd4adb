import { pageUrl } from '@/platform/navigation'
import { openApp, servers } from './app'

/** A patient's page as the counselor sees it, on the tab of this number. */
export function openPatientPage(tabIndex = 0, patient = servers.world.users.sample('patient')) {
  const query = { BbsuserId: patient.id, UserId: patient.userNumber, tabIndex }
  return openApp(pageUrl('/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail', query), {
    as: 'counselor',
  })
}
