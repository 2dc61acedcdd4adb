/*
 * Supplies the counselor's glucose pages with sample parameters. The pages name the same patient
 * differently: the user number goes as `yhbh` or `UserId`, and two pages also take `BbsuserId`.
 */
import { counselorSees } from '../control/counselorSees'
import type { SampleQueries } from '../control/screenAnswers'

/**
 * Shared by the curve and the statistics, which need no more than the number.
 */
const byUserNumber = counselorSees(({ userNumber }) => ({ yhbh: userNumber }))

const queries: SampleQueries = {
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-list-by-more/doctor-patient-glucose-list-by-more':
    counselorSees(({ id, userNumber }) => ({ yhbh: userNumber, BbsuserId: id })),
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-line-by-more/doctor-patient-glucose-line-by-more':
    byUserNumber,
  '/pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-table-by-more/doctor-patient-glucose-table-by-more':
    counselorSees(({ id, userNumber }) => ({ UserId: userNumber, BbsuserId: id })),
  '/pages/doctor/patient/doctor-patient-glucose-statistics/doctor-patient-glucose-statistics': byUserNumber,
}
export default queries
