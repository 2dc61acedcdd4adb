import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'
import type { UserTag } from './account'
import {
  addressOf,
  asGiven,
  codeOf,
  flagOf,
  idOf,
  innerRowsOf,
  numberOf,
  numbers,
  recordsOf,
  rowsOf,
  textOf,
  texts,
} from './answers'
import { readAverages, readReading, readReadings, readReport, readStatistics } from './glucoseAnswers'

/** The eight measuring periods; readings are sent and stored with the name. */
export type GlucosePeriod = '凌晨' | '早餐前' | '早餐后' | '午餐前' | '午餐后' | '晚餐前' | '晚餐后' | '睡前'

/** The key of a period's column in the report by day. */
export type GlucoseReportKey = 'lc' | 'zcq' | 'zch' | 'wcq' | 'wch' | 'wwcq' | 'wwch' | 'sc'

/** The server's judgement of a reading, as report cells and averages write it. */
export type GlucoseMarkName = '高' | '正常' | '低'

/** One reading as the server sends it. `glucoseRules` tells what its value, remark and marks mean. */
export interface GlucoseRecord {
  /** Id of the reading. */
  xtbh: number
  /** User number of the owner. */
  yhbh: UserId
  /** Value in mmol/L; empty or 0 for a reading outside the meter's range, whose kind then stands in `xtbz`. */
  xtsz?: number | '' | null
  /** Unit. */
  xtdw: unknown
  /** When it was measured. */
  xtsjm: string
  /** Measuring period. */
  xgsjd: GlucosePeriod | ''
  /** The server's judgement. */
  xtgd: 'HIGH' | 'NORMAL' | 'LOW' | ''
  /** The server takes the value for a critical one. */
  isCrisis?: boolean
  /** Remark; "LOW" or "HIGH" for a reading outside the meter's range. */
  xtbz?: string | null
  /** Influence factors: their codes in ascending order, joined by ",". */
  bzImg?: string | null
  /** 66 for a manual entry. */
  dataSource: number
  /** "本人" if the patient was measured, "非本人" for somebody else. */
  belong?: '本人' | '非本人' | ''
  /** Device number of the meter that sent it. */
  sbbh: unknown
  /** Another time, which no screen shows. */
  tbsj: unknown
  /** Photo of the meter's display, taken at a manual entry. */
  sugarImg?: string
  /** What the user may do with it. */
  action?: { delete?: boolean }
}

/** A reading entered by hand. */
export interface GlucoseEntry {
  /** mmol/L; "null" for a reading outside the meter's range. */
  sugar: string | number
  sugarTime: string
  sugarTimeRange: GlucosePeriod
  /** "LOW" or "HIGH" for a reading outside the meter's range. */
  remark: string
  /** Influence factors, written as in `bzImg`. */
  influenceFactor: string
  /** Address of the uploaded photo of the meter's display. */
  sugarImg?: string
}

export interface GlucoseReportQuery {
  /** The patient's user number. */
  UserID: UserId
  /** From 1. */
  pageIndex: number
  /** Readings a page; for the report, days a page. */
  pageSize: number
  /** "yyyy-MM-dd 00:00:00", or empty for no bound. */
  startDate: string
  /** "yyyy-MM-dd 23:59:59", or empty for no bound. */
  endDate: string
  /** Empty for all. */
  timePeriod: GlucosePeriod | ''
}

export interface GlucoseListQuery extends GlucoseReportQuery {
  /** Readings with this mark of the server; empty or absent for all. */
  healthState?: 'normal' | 'high' | 'low' | ''
}

/** Asks for the readings of one day, "yyyy-MM-dd". */
export const readingsOfDay = (UserID: UserId, day: string, pageSize: number): GlucoseListQuery => ({
  UserID,
  pageIndex: 1,
  pageSize,
  startDate: `${day} 00:00:00`,
  endDate: `${day} 23:59:59`,
  timePeriod: '',
})

/** One day of the report, with its readings by period. */
export interface GlucoseReportRow extends Record<GlucoseReportKey, GlucoseReportCell[]> {
  cdate: string
}

export interface GlucoseReportCell {
  /** Id of the reading. */
  xtbh: number
  /** Its value as text. */
  name: string
  type: GlucoseMarkName | ''
  isCrisis?: boolean
}

/** A value that the server leaves out is undefined, not 0. So is a rate if there are no readings. */
export interface GlucoseCounts {
  正常血糖次数: number | undefined
  低血糖次数: number | undefined
  高血糖次数: number | undefined
  /** Per cent, as every rate here. */
  正常血糖比例: number | undefined
}

/** Only the first row of each table says anything. */
export interface GlucoseStatistics {
  /** All readings. */
  Table1: (GlucoseCounts & { 低血糖比例: number | undefined })[]
  /** Attainment by week. */
  Table2: { 本周正常血糖比例: number | undefined; 上周正常血糖比例: number | undefined }[]
  /** Fasting readings. */
  Table3: GlucoseCounts[]
  /** Readings after a meal. */
  Table4: GlucoseCounts[]
}

export interface GlucosePeriodAverage {
  Title: GlucosePeriod
  /** mmol/L; 0 where nothing was measured. */
  avgXtsz: number | undefined
  /** Any other text than a mark's name: not judged. */
  HL: GlucoseMarkName | (string & {})
}

/** A counselor or a team of counselors whom a patient can choose. */
export interface ConsultantListItem {
  docid: UserId
  doc_name: string
  doc_img: string
  userMedals: { img: string }[]
  usertag: UserTag[]
  /** 0 for a single counselor. */
  teamid: number
  hospital: string
  /** Rich text. */
  doc_des: string
  hospital_province: string
  hospital_city: string
}

interface OfPatient {
  /** The patient's user number, which the server wants under both names. */
  UserID: UserId
  yhbh: UserId
}

export const glucoseEndpoints = {
  /** A page shorter than `pageSize` is the last. */
  BloodsugarList: endpoint
    .post<GlucoseListQuery, GlucoseRecord[]>('/DoctorPatienBloodsugarInfo/BloodsugarList/2.9.3/', readReadings)
    .ofOwner('UserID', '血糖仪'),
  /** Newest day first, and only days with readings. */
  BloodSugarDataReport: endpoint
    .post<GlucoseReportQuery, GlucoseReportRow[]>('/DoctorPatienBloodsugarInfo/BloodsugarReport/2.9.3/', readReport)
    .ofOwner('UserID', '血糖仪'),
  getSugarInfo: endpoint.getNew<{ xtbh: number | string }, GlucoseRecord>('/patient/sugar/getSugarInfo', readReading),
  /** The user is told that the reading is saved only if the answer is true. */
  UpdateGlucoseData: endpoint.post<GlucoseRecord, unknown>('/PatienBloodsugarInfo/SetBloodsugarInfo/2.9.3/', asGiven),
  delSugarInfo: endpoint.postNew<{ xtbh: number }, void>('/patient/sugar/delSugarInfo'),
  /** Whether the patient may enter readings by hand. */
  getInputSugarDataState: endpoint.getNew<void, boolean>('/patient/sugar/getInputSugarDataState', flagOf),
  InputSugarData: endpoint.postNew<GlucoseEntry, void>('/patient/sugar/InputSugarData'),
  /** `code` is the picture as a data URL; the answer is its address. */
  uplaodSugarImg: endpoint.postNew<{ code: string }, string>('/patient/sugar/uplaodSugarImg', addressOf),

  /** This and the next two: the patient's own statistics. */
  getSugarStatistics: endpoint.getNew<OfPatient, GlucoseStatistics>(
    '/patient/sugar/getSugarStatistics',
    readStatistics,
  ),
  getAvgSugarWithEveryStage: endpoint.getNew<{ UserID: UserId }, GlucosePeriodAverage[]>(
    '/patient/sugar/getAvgSugarWithEveryStage',
    readAverages,
  ),
  /** The percentage of users whose attainment this patient beats. */
  getNormalRatioBeyondTheUser: endpoint.getNew<{ UserID: UserId }, number | undefined>(
    '/patient/sugar/getNormalRatioBeyondTheUser',
    numberOf,
  ),
  /** The same three about a counselor's patient. */
  PatientReport: endpoint
    .getNew<OfPatient, GlucoseStatistics>('/consultant/patientdetail/getSugarStatistics', readStatistics)
    .ofOwner('UserID', '血糖仪'),
  TimeBloodSugarData: endpoint
    .getNew<OfPatient, GlucosePeriodAverage[]>('/consultant/patientdetail/getAvgSugarWithEveryStage/', readAverages)
    .ofOwner('UserID', '血糖仪'),
  PatientRanking: endpoint
    .getNew<OfPatient, number | undefined>('/consultant/patientdetail/getNormalRatioBeyondTheUser/', numberOf)
    .ofOwner('UserID', '血糖仪'),

  /** Whether the user follows the company's WeChat account: 0 in the first item says no. */
  GetWeChatIsSubscribe: endpoint.postShop<void, { IsSubscribe: number | undefined }[]>(
    '/APIMember/GetWeChatIsSubscribe',
    (answer) => rowsOf(answer).map(({ IsSubscribe }) => ({ IsSubscribe: codeOf(IsSubscribe) })),
  ),
  getConsultants: endpoint.getNew<
    {
      hosid: number
      search: string
      /** From 1. */
      page: number
      size: number
      province: string
      city: string
    },
    ConsultantListItem[]
  >('/ConsultantList/getConsultants', (answer) =>
    rowsOf(answer).map((row) => ({
      ...row,
      docid: idOf(row.docid),
      ...numbers(row, 'teamid'),
      ...texts(row, 'doc_name', 'doc_img', 'hospital', 'doc_des', 'hospital_province', 'hospital_city'),
      userMedals: innerRowsOf(row.userMedals).map((medal) => texts(medal, 'img')),
      usertag: innerRowsOf(row.usertag).map((tag) => texts(tag, 'tag_name', 'tag_theme_color')),
    })),
  ),
  /** Answers the new token. */
  UnionConsultantByUser: endpoint.post<{ docid: UserId }, string>('/PatientInfo/UnionConsultantByUser/2.9.3/', textOf),
  /** Names of a province and a city. */
  GetHospital: endpoint.get<{ province: string; city: string }, { hosid: number; hosname: string }[]>(
    '/DoctorRecommend/getHospital',
    recordsOf,
  ),

  // No screen uses these. `GetPatientGlucoseDataForWechat` and `BloodsugarCurve` have endpoints in `doctorGlucose.ts`.
  RemoveUserDeivceBind: '/WechatMiniProgram/RemoveUserDeivceBind',
  AddUserDeviceBind: '/WechatMiniProgram/AddUserDeviceBind',
  GetRelationList: '/WechatMiniProgram/GetRelationList',
  GetUserDeviceList: '/WechatMiniProgram/GetUserDeviceList',
  GetShareUserInfo: '/WechatMiniProgram/GetShareUserInfo',
  SetGlucosePushEnable: '/WechatMiniProgram/SetGlucosePushEnable',
  GetPatientGlucoseDataForWechat: '/DoctorPatienBloodsugarInfo/GetPatientGlucoseDataForWechat',
  BloodsugarCurve: '/DoctorPatienBloodsugarInfo/BloodsugarCurve/2.9.3',
  GetRecommendDoctorList: '/DoctorRecommend/GetRecommendDoctorList/2.9.4',
  SearchRecommendDoctor: '/DoctorRecommend/SearchRecommendDoctor/2.9.4',
  GetDoctor: '/DoctorRecommend/getDoctor',
}

declare module '@/common/events' {
  interface AppEvents {
    /** A reading was entered by hand, or the answer to a change was lost. Whatever shows readings loads again. */
    GLUCOSE_ADD_SUCCESS: NoPayload
    /** The server has new readings of a meter or of another phone. */
    readingsCame: NoPayload
    /** A reading was changed. Every list that holds it shows this new state. */
    updateGlucoseData: GlucoseRecord
    /** A deleted reading. */
    deleteGlucoseData: GlucoseRecord
  }
}

/** The events after which everything that shows readings loads again: `onEvent(glucoseNews, card.reload)`. */
export const glucoseNews = ['GLUCOSE_ADD_SUCCESS', 'updateGlucoseData', 'deleteGlucoseData'] as const
