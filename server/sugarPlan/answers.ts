import { sugarPlanEndpoints } from '@/api/sugarPlan'
import type { LocalServers } from '../core/localServers'
import { targetOf, testPlanOf } from './data'

/** What a patient aims at, and when to measure. */
export default function sugarPlan({ newApi: { patients } }: LocalServers) {
  patients.onGet(sugarPlanEndpoints.getPatientSugarRange, (_, patient) => targetOf(patient))
  patients.onGet(sugarPlanEndpoints.getSugarPlan, (_, patient) => testPlanOf(patient))
}
