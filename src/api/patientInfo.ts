import { endpoint } from '@/common/endpoint'
import type { AdminUserId, BbsuserId, SsoId, UserId } from '@/common/ids'
import { asGiven, idOf, isRow, recordOf, recordOrNull, textOf } from './answers'

/** Names the patient that a counselor's screen or card is about. Lists, queries and push messages pass this record on. */
export interface TransferPatientInfo {
  BbsuserId: BbsuserId
  /** 0 or empty where only the community user id is known: `getyhbh` looks it up. */
  UserId: UserId
  Workload: number | string
  SsoId: SsoId
  /** The counselor's own name for the patient. */
  UserRemark: string
  adminUserId: AdminUserId
  /** The phone number, by which a hospital's ward may know the patient. Only `doctor-patient-detail` fills it in. */
  mobile?: string
}

/** What patients tell about themselves in their profile. */
export interface DiabetesProfile {
  name: string
  gender: '男' | '女' | ''
  /** A birth year, written as "1961-01-01 00:00:00". */
  birthDate: string | null
  /** cm; "0" when not given. */
  height: string
  /** kg; "0" when not given. */
  weight: string
  /** One of the six kinds of the profile form. */
  diabetesType: string
  /** "yyyy-MM-dd 00:00:00". Only the year of the diagnosis counts; month and day are those on which it was saved. */
  diabetesDate: string | null
  /** Earlier illnesses joined by ",". */
  complication: string
  otherComplication: string
}

/** What the self-management plan of a patient is made from, in the server's short names. */
interface PlanValues {
  mobile: string
  name: string
  /** Years. */
  age: number
  /** Height in cm, weight in kg. */
  h: number
  w: number
  /** Type of diabetes in words. */
  bx: string
  /** For how long the patient has had diabetes, in the words of the form's list. */
  bc: string
  sex: string
  /** Fasting glucose on admission and on discharge, in mmol/L. */
  rkxt: number
  lkxt: number
  /** Glucose two hours after a meal, on admission and on discharge, in mmol/L. */
  rcxt2: number
  lcxt2: number
  /** Per cent of readings on target on admission. */
  rxtd: number
  /** HbA1c in per cent. */
  thxhdb: number
  /** Diastolic and systolic pressure in mmHg. */
  szyL: number
  ssyH: number
  /** Total cholesterol, triglycerides and LDL in mmol/L. */
  tc: number
  tg: number
  ldl: number
  /** Complications joined by ",". */
  bfz: string
}

/** The plan's record as it is read; it is written without `lxtd`, and with the body mass index as `bmi`. */
export interface PlanPatientInfo extends PlanValues {
  BMI: number | string
  /** Per cent of readings on target on discharge. */
  lxtd: number
}

/** Gives null if nothing is stored about the patient. */
function readPlanInfo(answer: unknown): PlanPatientInfo | null {
  if (!isRow(answer)) return null
  const info = recordOf<PlanPatientInfo>(answer)
  const { mobile, name, sex, bx, bc, bfz } = info
  return {
    ...info,
    mobile: textOf(mobile),
    name: textOf(name),
    sex: textOf(sex),
    bx: textOf(bx),
    bc: textOf(bc),
    bfz: textOf(bfz),
  }
}

/** Profiles, identity cards and the patient's other ids. */
export const patientInfo = {
  getUserDiabetesInfo: endpoint.getNew<void, DiabetesProfile | null>('/MyHome/getUserDiabetesInfo', recordOrNull),
  setUserDiabetesInfo: endpoint.postNew<DiabetesProfile, void>('/MyHome/setUserDiabetesInfo'),
  /** The user number of a community user, 0 while none is known. */
  getyhbh: endpoint.post<{ bbsuserid: BbsuserId }, UserId>(
    '/BBSUserInfo/getyhbh/2.9.3',
    (answer) => idOf(answer) as UserId,
  ),
  /** The single-sign-on id of a counselor's patient. */
  getPatientSso: endpoint.getNew<{ bbsid: BbsuserId }, SsoId>(
    '/consultant/patientdetail/getPatientSso',
    (answer) => idOf(answer) as SsoId,
  ),
  /** The stored number of the identity card, empty when there is none. */
  getIDCard: endpoint.getNew<void, string>('/patientinfo/getIDCard', textOf),
  /** Name and number are personal data: they go into no log. */
  setIDCard: endpoint.postNew<{ idcard: string }, void>('/patientinfo/setIDCard'),
  setIDCardAndName: endpoint.postNew<{ name: string; idcard: string }, void>('/patientinfo/setIDCardAndName'),
  SugarManagerPlanSet: endpoint.postNew<PlanValues & { bmi: number | string }, void>(
    '/consultant/SugarManagerPlan/set',
  ),
  SugarManagerPlanGetPatientInfo: endpoint.getNew<
    { BbsUserId?: BbsuserId; UserID?: UserId; bbsid: BbsuserId },
    PlanPatientInfo | null
  >('/consultant/SugarManagerPlan/getPatientInfo', readPlanInfo),
  /**
   * The request itself makes the server create the chat with the assistant, for a patient or a counselor. Its answer is not
   * used.
   */
  patientChatAssistant: endpoint.getNew<void, unknown>('/patientchat/getChatAssistant', asGiven),
  doctorChatAssistant: endpoint.getNew<void, unknown>('/consultantchat/getChatAssistant', asGiven),
}

declare module '@/common/events' {
  interface AppEvents {
    /** The patient has done something that may have been a task of the task centre. */
    updateTask: { msg: string }
  }
}
