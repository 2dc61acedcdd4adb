/*
 * Supplies two of the counselor's blood pressure pages with sample parameters: the patient's id
 * for the list, and the first stored reading itself for the details.
 */
import { pressuresOf } from '../bloodPressure/data'
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-bloodpressure-list/doctor-patient-bloodpressure-list': counselorSees(
    ({ id }) => ({ bbsuserid: id }),
  ),
  '/pages/doctor/patient/doctor-patient-bloodpressure-info/doctor-patient-bloodpressure-info': counselorSees(
    (patient) => ({ info: pressuresOf(patient)[0] }),
  ),
}
export default queries
