import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { flagOf, recordsOf, textOf } from './answers'
import { readConsent, readWardReadings, readWardSettings } from './wardAnswers'

export interface WardSettings {
  /** 0: the ward's readings are linked to the patient without the identity card. */
  RelationWay: number | undefined
}

/** A reading taken on a hospital ward. */
export interface HospitalGlucoseRecord {
  GluTime: string
  /** mmol/L */
  GluValue: string | number
  /** The hospital's own name of the measuring period. */
  GluType: string
  /** The hospital's judgement. */
  GluRange: '正常' | '高' | '低' | '其它'
  DeptName: string
  BedNo: string
  /** The number of the patient's stay in the hospital. */
  HospitalNum: string | number
  Nurse: string
}

/** One day of the ward report. */
export interface WardReportDay {
  day: string
  /** In the hospital's order, by its own names. */
  periods: {
    name: string
    readings: {
      value: string
      /** The hospital's judgement, as `GluRange`. */
      mark: string
    }[]
  }[]
}

export interface WardReadingsQuery {
  /** The patient's phone number. Patients get their own readings, whatever number they send. */
  mobile: string
  /** The patient about whom a counselor asks. */
  bbsid?: BbsuserId
  /** From 1. */
  pageIndex: number
  pageSize: number
  /** "yyyy-MM-dd hh:mm:ss", or empty for no bound. */
  startTime: string
  endTime: string
  /** Always empty, for all periods. */
  timePeriod?: ''
}

/** Glucose measured on hospital wards. */
export const hospitalData = {
  GetInHospitalSettingInfo: endpoint.get<void, WardSettings | null>(
    '/InHosptialGlucoseData/GetInHospitalSettingInfo',
    readWardSettings,
  ),
  /** Whether this counselor sees ward readings at all. */
  HasInHospitalTab: endpoint.get<void, boolean>('/InHosptialGlucoseData/HasInHospitalTab', flagOf),
  /** The hospital's measuring periods in their order. */
  GetGlucoseTimeRange: endpoint.post<void, { sjdmc: string }[]>(
    '/InHosptialGlucoseData/GetGlucoseTimeRange',
    recordsOf,
  ),
  /** Newest first. */
  GetHospitalGlucoseListDataMultiIdentity: endpoint.post<WardReadingsQuery, HospitalGlucoseRecord[]>(
    '/InHosptialGlucoseData/GetHospitalGlucoseListDataMultiIdentity',
    readWardReadings,
  ),
  /** The answer is a JSON text, which `readWardReport` reads. */
  GetInHosptialGlucoseTableDataMultiIdentity: endpoint.post<WardReadingsQuery, string>(
    '/InHosptialGlucoseData/GetInHosptialGlucoseTableDataMultiIdentity',
    textOf,
  ),
}

/** Whether a patient's own readings may go back to the hospital. */
export interface ReturnHospitalState {
  /** Rich text: what the patient agrees to. */
  label: string
  /** 0 until the patient has agreed. */
  isAgree: number | undefined
  /** 1 for a patient of a hospital that wants the readings. */
  hasModule: number | undefined
}

/** The patient's consent that their own readings go back to the hospital. */
export const returnHospital = {
  getReturnHospitalState: endpoint.getNew<void, ReturnHospitalState | null>(
    '/patientinfo/getReturnHospitalState',
    readConsent,
  ),
  setReturnHospitalState: endpoint.postNew<{ isAgree: boolean }, void>('/patientinfo/setReturnHospitalState'),
}
