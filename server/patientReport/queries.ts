/*
 * Supplies the sample queries for the home scheme of the sample patient and for its edit screen.
 * Role '1' gets the phone and ids; other users get just the BbsuserId on the first screen.
 */
import type { SampleQueries } from '../control/screenAnswers'
import { reportsOf } from './data'

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-home-scheme/doctor-patient-home-scheme': (user, { users }) => {
    const { id: BbsuserId, phone, ssoId: SsoId } = users.sample('patient')
    return user?.role === '1' ? { hzbh: phone, SsoId, BbsuserId, yhsj: phone } : user && { BbsuserId }
  },
  '/pages/doctor/patient/doctor-patient-home-scheme-edit/doctor-patient-home-scheme-edit': (user, { users }) => {
    const { id: BbsuserId, phone, ssoId: SsoId } = users.sample('patient')
    // The latest report. Without one the edit screen gets no query.
    const [userData] = reportsOf(users.sample('patient'))
    return user?.role === '1' && userData ? { userData, hzbh: phone, SsoId, BbsuserId, yhsj: phone } : undefined
  },
}
export default queries
