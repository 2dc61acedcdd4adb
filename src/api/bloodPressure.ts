import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { readPressures, readPressureStatistics, readTarget, readTestPlan } from './bloodPressureAnswers'

/** One measurement, judged by the server alone. Where a pressure or the heart rate is missing, it is undefined or 0. */
export interface BloodPressureRecord {
  id: number
  /** As text, with or without seconds. */
  pressureTime: string
  /** Systolic and diastolic pressure in mmHg. */
  high: number | undefined
  low: number | undefined
  /** Beats a minute. */
  heartRate: number | undefined
  remark: string
  /** False if somebody other than the patient was measured. */
  selfPressure: boolean
  /** `manualPressure` for what was entered by hand; all else comes from a meter. */
  dataSource: number
  dataSourceName: string
  /** The server's judgement in words, and its class: "normal", or another word if the pressure is not. */
  healthStatus: string
  healthLevel: string
}

/** The `dataSource` of a manual entry. */
export const manualPressure = 82

/** A reading that is entered by hand. */
export type BloodPressureEntry = Pick<
  BloodPressureRecord,
  'pressureTime' | 'high' | 'low' | 'heartRate' | 'remark' | 'selfPressure'
>

/** The pressure that a patient aims at, in mmHg: from and to, systolic and diastolic. */
export interface BloodPressureTarget {
  highMin: number | undefined
  highMax: number | undefined
  lowMin: number | undefined
  lowMax: number | undefined
}

/** One time of day in a week of measurements. */
export interface BloodPressureTestPlan {
  /** 1 Monday to 7 Sunday. */
  WeekId: number
  WeekName: string
  /** 1 morning, 2 afternoon, 3 evening. */
  TimeRangeId: number
  /** 1: a measurement is planned. A time that the counselor has just added is sent with true. */
  NeedTest: number | boolean
}

/** Statistics of the readings of some days, with pressures in mmHg. */
export interface BloodPressureStatistics {
  total: number | undefined
  /** How many readings the server has judged high, low and normal. */
  totalHigh: number | undefined
  totalLow: number | undefined
  totalNormal: number | undefined
  /** Averages, systolic and diastolic. */
  avgSbp: number | undefined
  avgDbp: number | undefined
  /** The highest systolic and the lowest diastolic pressure. */
  maxSbp: number | undefined
  minDbp: number | undefined
}

/** Days as "yyyy-MM-dd"; both empty for the whole history. */
export interface PressureDays {
  start: string
  end: string
}

export const bloodPressureEndpoints = {
  /** Newest first, ten a page; `page` counts from 1. */
  listBloodPressures: endpoint.getNew<{ page: number }, BloodPressureRecord[]>(
    '/BloodpRessure/listBloodPressures',
    readPressures,
  ),
  createBloodPressures: endpoint.postNew<BloodPressureEntry, void>('/BloodpRessure/createBloodPressures'),
  setBloodPressures: endpoint.postNew<BloodPressureRecord, void>('/BloodpRessure/setBloodPressures'),
  delBloodPressures: endpoint.postNew<{ id: number }, void>('/BloodpRessure/delBloodPressures'),

  /** The patient's own readings and statistics of some days. */
  bloodpRessuresLine: endpoint.getNew<PressureDays & { bbsid: BbsuserId }, BloodPressureRecord[]>(
    '/PatientBloodpRessure/bloodpRessuresLine',
    readPressures,
  ),
  getBRStatistic: endpoint.getNew<PressureDays & { bbsid: BbsuserId }, BloodPressureStatistics>(
    '/PatientBloodpRessure/getBRStatistic',
    readPressureStatistics,
  ),
  /** The same two for a counselor. */
  consultantBloodpRessuresLine: endpoint.getNew<PressureDays & { patbbs: BbsuserId }, BloodPressureRecord[]>(
    '/consultant/patientBP/bloodpRessuresLine',
    readPressures,
  ),
  consultantGetBRStatistic: endpoint.getNew<PressureDays & { patbbs: BbsuserId }, BloodPressureStatistics>(
    '/consultant/patientBP/getBRStatistic',
    readPressureStatistics,
  ),

  /** What the counselor has set for the patient. */
  getBRStandard: endpoint.getNew<void, BloodPressureTarget | null>('/PatientBloodpRessure/getBRStandard', readTarget),
  getBRTestPlan: endpoint.getNew<void, { plans: BloodPressureTestPlan[] }>(
    '/PatientBloodpRessure/getBRTestPlan',
    readTestPlan,
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** A reading was entered, changed or deleted, or the answer to that was lost. Whatever shows readings loads again. */
    refreshBloodpressure: NoPayload
  }
}
