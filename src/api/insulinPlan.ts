import { endpoint } from '@/common/endpoint'
import type { BbsuserId, Numeric } from '@/common/ids'
import { asGiven, isRow, numberOf, recordOrNull, recordsOf, textOf } from './answers'

interface InsulinApplication {
  /** -1 never applied, 0 waits for the review, 1 admitted, 2 refused. */
  ReviewState: number | undefined
}

/** A patient's body measures and hospital stay. Dates are date texts. null stands for what nobody has entered. */
export interface PhysiqueInfo {
  Gender: '男' | '女' | '' | null
  BirthDate: string | null
  HeightCm: number | null
  WeightKg: number | null
  WaistLineSizeCm: number | null
  HipLineSizeCm: number | null
  PastMedicalHistory: string | null
  AdmissionDate: string | null
  DischargeDate: string | null
}

function readPhysique(answer: unknown): PhysiqueInfo | null {
  const physique = recordOrNull<PhysiqueInfo>(answer)
  if (!physique) return null
  const { BirthDate, AdmissionDate, DischargeDate } = physique
  return {
    ...physique,
    BirthDate: textOf(BirthDate),
    AdmissionDate: textOf(AdmissionDate),
    DischargeDate: textOf(DischargeDate),
  }
}

interface PhysiquePayload {
  bbsid: Numeric<BbsuserId>
  gender: string
  birthDate: string
  heightCm: number
  weightKg: number
  waistLineSizeCm: number
  hipLineSizeCm: number
  pastMedicalHistory: string
  admissionDate: string
  dischargeDate: string
}

/** Insulin that a patient was given. Times are date-time texts. */
export interface InsulinDrugorder {
  id: number
  Bbsid: Numeric<BbsuserId>
  InsulinName: string
  /** The dose at a time, in `Unit`. */
  DosagePerUse: number
  Unit: string
  PrescribedTime: string
  /** The days on which the order is carried out. */
  StartTime: string
  EndTime: string
}

export interface InsulinDrugorderPayload {
  bbsid: Numeric<BbsuserId>
  insulinName: string
  dosagePerUse: number
  unit: string
  prescribedTime: string
  startTime: string
  endTime: string
}

/** An insulin plan that the server recommends for one patient. */
export interface RecommendPlan {
  id: number
  PlanDate: string
  RecommendLevel: string
  PlanName: string
  /** Text with markup. */
  PlanContent: string
}

interface OfPatient {
  patbbsid: BbsuserId
}

/** The insulin decision assistant. The server knows from the token which counselor is asking. */
export const insulinPlanEndpoints = {
  getApplicationInfo: endpoint.getNew<void, InsulinApplication | null>(
    '/InsulinPlanRecommend/getApplicationInfo',
    (answer) => (isRow(answer) ? { ReviewState: numberOf(answer.ReviewState) } : null),
  ),
  createApplication: endpoint.postNew<Record<string, never>, void>('/InsulinPlanRecommend/createApplication'),
  getUserLatestPhysique: endpoint.getNew<OfPatient, PhysiqueInfo | null>(
    '/InsulinPlanRecommend/getUserLatestPhysique',
    readPhysique,
  ),
  createPhysiqueInfo: endpoint.postNew<PhysiquePayload, void>('/InsulinPlanRecommend/createPhysiqueInfo'),
  /** `page` counts from 1. */
  getInsulinDrugorders: endpoint.getNew<OfPatient & { page: number; size: number }, InsulinDrugorder[]>(
    '/InsulinPlanRecommend/getInsulinDrugorders',
    recordsOf,
  ),
  createInsulinDrugorder: endpoint.postNew<InsulinDrugorderPayload, unknown>(
    '/InsulinPlanRecommend/createInsulinDrugorder',
    asGiven,
  ),
  delInsulinDrugorder: endpoint.postNew<OfPatient & { id: number }, void>('/InsulinPlanRecommend/delInsulinDrugorder'),
  /** Makes the server calculate plans now. If there are none, it refuses with code 500 and says why. */
  getRecommendPlan: endpoint.getNew<OfPatient, RecommendPlan[]>('/InsulinPlanRecommend/getRecommendPlan', recordsOf),
  /** The plans that were calculated last. */
  getLatestRecommendResult: endpoint.getNew<OfPatient, RecommendPlan[]>(
    '/InsulinPlanRecommend/getLatestRecommendResult',
    recordsOf,
  ),
}
