import { endpoint } from '@/common/endpoint'

/** Some of a counselor's patients under one name. */
export interface PatientGroup {
  /** The subset that the server works out; 1000 for a group that the counselor has put together. */
  WayId: number
  Way: string
  PatientsCount: number
  /** Id of a counselor's own group, else "0". */
  DataId: string
}

/** The groups of a counselor's patients (new API). */
export const patientGroupEndpoints = {
  getPatientGroups: endpoint<void, PatientGroup[]>('/consultant/patientgroup/getPatientGroups'),
}
