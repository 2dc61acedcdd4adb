import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import type { BloodPressureRecord, BloodPressureTarget, BloodPressureTestPlan } from './bloodPressure'
import { readPressures, readTarget, readTestPlan } from './bloodPressureAnswers'

interface OfPatient {
  patbbs: BbsuserId
}

/**
 * A patient's blood pressure, as their counselor sees and plans it. The readings and statistics of some days are in
 * `bloodPressureEndpoints`, beside the patient's own.
 */
export const doctorBloodPressureEndpoints = {
  /** Newest first; `page` counts from 1. */
  listPatientBloodPressures: endpoint
    .getNew<{ page: number; pagesize: number; bbsuserid: BbsuserId }, BloodPressureRecord[]>(
      '/BloodpRessure/listPatientBloodPressures',
      readPressures,
    )
    .ofOwner('bbsuserid', '手机号'),
  getBRStandard: endpoint
    .getNew<OfPatient, BloodPressureTarget | null>('/consultant/patientBP/getBRStandard', readTarget)
    .ofOwner('patbbs', '手机号'),
  setBRStandard: endpoint
    .postNew<OfPatient & BloodPressureTarget, void>('/consultant/patientBP/setBRStandard')
    .ofOwner('patbbs', '手机号'),
  getBRTestPlan: endpoint
    .getNew<OfPatient, { plans: BloodPressureTestPlan[] }>('/consultant/patientBP/getBRTestPlan', readTestPlan)
    .ofOwner('patbbs', '手机号'),
  /** Only the times that are planned are sent. */
  setBRTestPlan: endpoint
    .postNew<OfPatient & { plans: BloodPressureTestPlan[] }, void>('/consultant/patientBP/setBRTestPlan')
    .ofOwner('patbbs', '手机号'),
}
