import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import { type BbsuserId, type MeterNumber, meterNumber, type Numeric, type UserId } from '@/common/ids'
import { type DetailPermissions, noPermissions } from '@/common/stateStore'
import {
  asGiven,
  codes,
  figures,
  flagOf,
  flags,
  idOf,
  innerRowsOf,
  recordOf,
  recordOrNull,
  recordsOf,
  rowOf,
  rowsOf,
  textOf,
  texts,
} from './answers'
import { type CaseRecord, type CaseRecordSummary, readCases } from './caseRecord'
import type { GlucoseTimeSlots } from './glucoseTimeSlots'
import { ownRemark } from './patientRemark'

/** A patient as the counselor's screens show them. `PatientDetail` answers a list; only its first record counts. */
export interface PatientProfile {
  /** User number. */
  yhbh: UserId
  /** Name. */
  yhxm: string
  /** The counselor's own name for the patient, may be empty. */
  yhbz: string
  /** Address of the head picture. */
  yhImg: string
  /** Phone number. */
  yhsj: string
  /** Device number of the bound glucose meter; empty without one. */
  dlm0: MeterNumber
  /** Sex. */
  yhxb: string
  /** Age in years. */
  csnl: number | undefined
  /** Type of diabetes. */
  tnblx: string
  /** For how many years. */
  bingcheng: number | undefined
  /** Complications joined by ",". */
  bfz: string
  /** Where the patient came from. */
  Source: string
  /** Days in the counselor's care. */
  ManagerDays: number | undefined
  /** Readings so far. */
  UploadTimes: number | undefined
  /** Readings on target and too low, as texts: "0.00%". */
  StandardReachingRate: string
  IncidenceRate: string
  /** The counselor's own groups that hold the patient. */
  customPatientGroups: { Way: string }[]
  /** Relatives who follow the readings. */
  friendTotal: number | undefined
}

const readProfiles = (answer: unknown): PatientProfile[] =>
  rowsOf(answer).map((row) => ({
    ...row,
    yhbh: idOf(row.yhbh),
    dlm0: meterNumber(textOf(row.dlm0)),
    yhbz: ownRemark(textOf(row.yhbz)),
    ...texts(row, 'yhxm', 'yhImg', 'yhsj', 'yhxb', 'tnblx', 'bfz', 'Source', 'StandardReachingRate', 'IncidenceRate'),
    ...figures(row, 'csnl', 'bingcheng', 'ManagerDays', 'UploadTimes', 'friendTotal'),
    customPatientGroups: innerRowsOf(row.customPatientGroups).map((group) => texts(group, 'Way')),
  }))

const permissionNames = Object.keys(noPermissions) as (keyof DetailPermissions)[]
const readPermissions = (answer: unknown): DetailPermissions => flags(rowOf(answer), ...permissionNames)

/** The patient's user number, and twice their community user id: the server wants all three. */
interface OfPatient {
  yhbh: UserId
  bbsuserid: BbsuserId
  bbsid: BbsuserId
}

type OfCase = Pick<CaseRecordSummary, 'nid'>

/** What a counselor sees and changes about one patient. */
export const patientDetailEndpoints = {
  /** The address to which an upload path is appended. */
  BaseUrl: envConfig.quorvelApiUrl,

  /** Whether the counselor has marked the patient as one to look after closely (1 or 0 to change it). */
  GetAttentionStatus: endpoint.getNew<OfPatient, boolean>('/consultant/patientdetail/getAttentionState', flagOf),
  SetAttentionStatus: endpoint.postNew<OfPatient & { status: 0 | 1 }, void>(
    '/consultant/patientdetail/setAttentionState',
  ),
  /** Messages for the patient, sent when the counselor opens the patient's page. Only `MessageType` 1 is a text. */
  getAutoReplyPatMessage: endpoint.getNew<{ bbsid: BbsuserId }, { MessageType: number; content: string }[]>(
    '/consultantchat/getAutoReplyPatMessage',
    (answer) => rowsOf(answer).map((row) => ({ ...codes(row, 'MessageType'), ...texts(row, 'content') })),
  ),
  /** `BbsUserId` and `bbsid` are both the community user id. */
  PatientDetail: endpoint.getNew<{ BbsUserId?: BbsuserId; UserID?: UserId; bbsid: BbsuserId }, PatientProfile[]>(
    '/consultant/patientdetail/getInfo',
    readProfiles,
  ),
  /** `docid` is the counselor's own user id. */
  SetPatientNameRemark: endpoint.postNew<OfPatient & { bzbh: 0; docid: UserId; remark: string }, void>(
    '/consultant/patientdetail/setUserRemark',
  ),

  /**
   * The endpoints from here to `uploadbingliImg` are about case records. `start` and `end` are "yyyy-MM-dd hh:mm:ss", or
   * empty for no limit.
   */
  binglijilu: endpoint.post<
    {
      bbsuserid: BbsuserId
      /** From 1. */
      page: number
      pagesize: number
      start: string
      end: string
    },
    CaseRecordSummary[]
  >('/DoctorInfo/binglijilu', readCases),
  /** When the records were made. */
  sjdbinglijilu: endpoint.post<{ start: string; end: string; bbsuserid: BbsuserId }, { cjsj2: string }[]>(
    '/DoctorInfo/sjdbinglijilu',
    recordsOf,
  ),
  /** An empty `nid` asks for the form of a new record. */
  binglixiangqing: endpoint.post<OfCase & { bbsuserid: BbsuserId }, CaseRecord | null>(
    '/DoctorInfo/binglixiangqing',
    recordOrNull,
  ),
  savebingli: endpoint.post<CaseRecord, void>('/DoctorInfo/savebingli'),
  updatebingli: endpoint.post<CaseRecord & OfCase, void>('/DoctorInfo/updatebingli'),
  removebingli: endpoint.post<OfCase, void>('/DoctorInfo/removebingli'),
  /** An upload to `BaseUrl` with this path; `data` of the answer is the picture's address. */
  uploadbingliImg: endpoint.upload('/DoctorInfo/uploadbingliImg'),

  /** Names where the bound meter came from; empty without one. */
  getSourceName: endpoint.get<{ bbsid: BbsuserId }, string>('/DoctorInfo/getSourceName', textOf),
  getAction: endpoint.getNew<{ pat_bbsid: BbsuserId; action: '' }, DetailPermissions>(
    '/consultant/patientdetail/getAction',
    readPermissions,
  ),
  /** Ends the counselor's care for the patient. */
  unBind: endpoint.postNew<{ pat_bbsid: Numeric<BbsuserId> }, void>('/consultant/patientdetail/unBind'),
  /** The counselor to whom the patient is bound. */
  getBindConsultantInfo: endpoint.getNew<{ bbsid: BbsuserId }, { doc_name: string }>(
    '/consultant/patientdetail/getConsultantInfo',
    recordOf,
  ),

  /** The time slots of the measuring periods: read and set for this patient, and set for all patients of the counselor. */
  patientdetailGetSugarTimeSlot: endpoint
    .getNew<{ patbbs: BbsuserId }, GlucoseTimeSlots | null>('/consultant/patientdetail/getSugarTimeSlot', recordOrNull)
    .ofOwner('patbbs', '手机号'),
  patientdetailSetSugarTimeSlot: endpoint
    .postNew<GlucoseTimeSlots & { patbbsid: Numeric<BbsuserId> }, void>('/consultant/patientdetail/setSugarTimeSlot')
    .ofOwner('patbbsid', '手机号'),
  patientdetailSetMyPatientSugarTimeSlot: endpoint.postNew<GlucoseTimeSlots, void>(
    '/consultant/patientdetail/setMyPatientSugarTimeSlot',
  ),

  getPatientFriend: endpoint.getNew<
    { patbbs: BbsuserId },
    {
      friendHeadimg: string
      friendName: string
      /** What the relative is to the patient. */
      relationType: string
    }[]
  >('/consultant/patientfriend/getPatientFriend', recordsOf),
  /** If the answer is not empty, the patient has a blood-pressure meter. */
  getSphygmomanometer: endpoint.getNew<{ patbbs: BbsuserId }, unknown>(
    '/consultant/patientBP/getSphygmomanometer',
    asGiven,
  ),
}
