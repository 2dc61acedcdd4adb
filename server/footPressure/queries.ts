/*
 * Supplies the foot-pressure pages with sample parameters. The report id must be one that the
 * foot-pressure service builds; 700 is its first.
 */
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-foot-pressure-list/doctor-patient-foot-pressure-list': (_, { users }) => ({
    id: users.sample('patient').phone,
  }),
  '/pages/doctor/patient/doctor-patient-foot-pressure-report/doctor-patient-foot-pressure-report': () => ({
    url: 'FootReport.html',
    id: '700',
  }),
}
export default queries
