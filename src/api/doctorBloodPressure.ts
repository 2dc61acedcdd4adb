import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'

/** One measurement, judged by the server alone. */
export interface BloodPressureRecord {
  id: number
  pressureTime: string
  /** Systolic and diastolic pressure in mmHg. */
  high: number
  low: number
  /** Beats a minute. */
  heartRate: number
  remark: string
  /** Whether the patient himself was measured. */
  selfPressure: boolean | 0 | 1
  /** 82 for a manual entry. */
  dataSource: number
  dataSourceName: string
  /** The judgement as text, and its class: only "normal" is normal. */
  healthStatus: string
  healthLevel: string
}

/** The pressure that a patient aims at, in mmHg: from and to, systolic and diastolic. */
export interface BloodPressureTarget {
  highMin: number
  highMax: number
  lowMin: number
  lowMax: number
}

/** One time of day in a week of measurements. */
export interface BloodPressureTestPlan {
  /** 1 Monday to 7 Sunday. */
  WeekId: number
  WeekName: string
  /** 1 morning, 2 afternoon, 3 evening. */
  TimeRangeId: 1 | 2 | 3
  /** 1: a measurement is planned. */
  NeedTest: number
}

interface OfPatient {
  patbbs: BbsuserId
}

/** A patient's blood pressure in a counselor's hands. */
export const doctorBloodPressureEndpoints = {
  /** Newest first; `page` counts from 1. */
  listPatientBloodPressures: endpoint.getNew<
    {
      page: number
      pagesize: number
      bbsuserid: BbsuserId
    },
    BloodPressureRecord[]
  >('/BloodpRessure/listPatientBloodPressures'),
  getBRStandard: endpoint.getNew<OfPatient, BloodPressureTarget | null>('/consultant/patientBP/getBRStandard'),
  setBRStandard: endpoint.postNew<OfPatient & BloodPressureTarget, void>('/consultant/patientBP/setBRStandard'),
  getBRTestPlan: endpoint.getNew<OfPatient, { plans: BloodPressureTestPlan[] }>('/consultant/patientBP/getBRTestPlan'),
  /** Only the times that are planned are sent. */
  setBRTestPlan: endpoint.postNew<OfPatient & { plans: BloodPressureTestPlan[] }, void>(
    '/consultant/patientBP/setBRTestPlan',
  ),
}
