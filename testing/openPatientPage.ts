import type { Patient } from '../server/world/users'
import { pageUrl } from '@/platform/navigation'
import { openApp, servers } from './app'

/** Opens a patient's page as their counselor sees it, on the tab with this number. */
export function openPatientPage(
  tabIndex = 0,
  patient: Pick<Patient, 'id' | 'userNumber'> = servers.world.users.sample('patient'),
) {
  const query = { BbsuserId: patient.id, UserId: patient.userNumber, tabIndex }
  return openApp(pageUrl('/pages/doctor/patient/doctor-patient-detail/doctor-patient-detail', query), {
    as: 'counselor',
  })
}
