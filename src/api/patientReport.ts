import { endpoint } from '@/common/endpoint'
import type { SsoId } from '@/common/ids'
import { recordsOf, textOf } from './answers'
import type { PlanPatientInfo } from './patientInfo'

type Measured = Exclude<keyof PlanPatientInfo, 'mobile' | 'name' | 'age' | 'sex' | 'bx' | 'bc' | 'bfz' | 'BMI'>

/** A patient's plan for managing diabetes at home. Typed values are sent as texts. */
export interface HomeSchemeReport
  extends Pick<PlanPatientInfo, 'mobile' | 'name' | 'age'>, Record<Measured, number | string> {
  /** Empty for a new report. */
  ID: number | string
  /** The patient's phone number, by which the reports are kept. */
  hzbh: string
  /** 1 male, 2 female, 0 unknown. */
  sex: 0 | 1 | 2
  /** Name of the patient's counselor when the report was made. */
  dr: string
  /** Type of diabetes: written as codes joined by "," (1 type 1, 2 type 2, 3 pregnancy, 4 special, 5 prevention), read as text. */
  bx: string
  /** For how long the patient has had diabetes: 0 not diagnosed, 1 a year at most, then the years; 31 more than thirty. */
  bc: number
  /** Complications: written as codes joined by ",", read as "picture path,name" joined by ";". */
  bfz: string
  CreateDate: string
  /** The week's meals as JSON text; the server writes them. */
  CookBook: string
}

/**
 * A report with what the server adds. `sexName` is the sex in words; every other `…Name` says how the server judges a
 * value. A judgement without "正常" means that the value is not normal.
 */
export interface StoredHomeSchemeReport extends HomeSchemeReport {
  sexName: string
  BMI: number | string
  BMIName: string
  rkxtName: string
  lkxtName: string
  rcxt2Name: string
  lcxt2Name: string
  thxhdbName: string
  szyLName: string
  ssyHName: string
  tcName: string
  tgName: string
  ldlName: string
}

const readReports = (answer: unknown): StoredHomeSchemeReport[] =>
  recordsOf<StoredHomeSchemeReport>(answer).map((report) => ({
    ...report,
    bx: textOf(report.bx),
    bfz: textOf(report.bfz),
    CreateDate: textOf(report.CreateDate),
    CookBook: textOf(report.CookBook),
  }))

export const patientReportEndpoints = {
  CreatePatientReport: endpoint.postStore<HomeSchemeReport | StoredHomeSchemeReport, void>(
    '/Patient/CreatePatientReport',
  ),
  /** Sends the report to the patient's WeChat. */
  SharePatientReport: endpoint.getStore<{ ssoId: SsoId; hzbh: 0 }, void>('/Patient/SharePatientReport'),
  /** `hzbh` is the patient's phone number. The report stored last comes first. */
  GetPatientReport: endpoint.getShop<{ hzbh: string }, StoredHomeSchemeReport[]>(
    '/APICommon/GetPatientReport',
    readReports,
  ),
}
