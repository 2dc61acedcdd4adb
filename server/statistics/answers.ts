/*
 * Connects four counselor requests to the functions that count patients, plans, glucose and blood
 * pressure. Each handler ignores the request's parameters and passes on only the counselor, so the
 * rules behind a figure are found in the imported modules.
 */
import { statisticsEndpoints } from '@/api/statistics'
import type { LocalServers } from '../core/localServers'
import { patientCounts } from './patients'
import { patientPlans } from './plans'
import { patientsGlucose, patientsPressure } from './readings'

/** Figures about all patients of a counselor, counted anew for each request. */
export default function statistics({ newApi: { counselors } }: LocalServers) {
  counselors.onGet(statisticsEndpoints.GetGlucoseStatistic, (_, counselor) => patientsGlucose(counselor))
  counselors.onGet(statisticsEndpoints.PatientCount, (_, counselor) => patientCounts(counselor))
  counselors.onGet(statisticsEndpoints.UserPlanStatistics, (_, counselor) => patientPlans(counselor))
  counselors.onGet(statisticsEndpoints.getBloodpressureData, (_, counselor) => patientsPressure(counselor))
}
