/*
 * Gives three pages about a patient's hospital glucose their sample query. They share one builder,
 * which passes the id of a patient the counselor sees as yhbh.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'

const ofPatient = counselorSees(({ id }) => ({ yhbh: id }))

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-list-by-more/doctor-hospital-glucose-list-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-table-by-more/doctor-hospital-glucose-table-by-more':
    ofPatient,
  '/pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-line-by-more/doctor-hospital-glucose-line-by-more':
    ofPatient,
}
export default queries
