import { endpoint } from '@/common/endpoint'
import type { MeterNumber, UserId } from '@/common/ids'
import {
  countOf,
  figures,
  isRow,
  numberOf,
  recordOf,
  recordOrNull,
  recordsOf,
  rowIfAny,
  rowOf,
  rowsOf,
  textOf,
} from './answers'

/** One of the three readings on the home tab: the latest one, the one before it, the one before it in the same period. */
type SummaryPart = 'Now' | 'Last' | 'Same'
type SummaryField =
  | '' // value in mmol/L, "HIGH" or "LOW" for one outside the meter's range, "未测量" for none
  | 'TimeString' // measuring period
  | 'Time' // date or time of day, ready to be shown
  | 'HighLow' // the server's judgement: HIGH, NORMAL or LOW

/** The patient's latest readings, as texts: `GlucoseNow`, `GlucoseNowTime` … */
export type GlucoseSummary = Record<`Glucose${SummaryPart}${SummaryField}`, string>

/** Tests planned for this week, those that were done, and how this week's readings were judged. */
export interface WeekPlanTotals {
  planTime?: number
  finishPlanTime?: number
  normalTime?: number
  highTime?: number
  lowTime?: number
}

/** Which of a page's tiles, banners or adverts is asked for. */
interface AreaQuery {
  /** Name of the platform. */
  os: string
  page: 'index_new.html' | 'shop_detail.html' | 'common_sign.html' | 'taskcentre'
  /** Version of the installed resources. */
  version: string
}

/** A tile or a banner picture. */
export interface AreaItem {
  ID: number
  Title: string
  /** Address of the picture. */
  ImgSrc: string
  /** What a tap does; may be empty. */
  ScriptSrc: string
  /** "functionarea" for a tile of the home tab. */
  Code: string
  CircleBadge: number | string
}

const readAreaItems = (answer: unknown): AreaItem[] =>
  rowsOf(answer).map((row) => ({
    ID: numberOf(row.ID) ?? 0,
    Title: textOf(row.Title),
    ImgSrc: textOf(row.ImgSrc),
    ScriptSrc: textOf(row.ScriptSrc),
    Code: textOf(row.Code),
    CircleBadge: textOf(row.CircleBadge),
  }))

/** An advert over the screen. */
export interface AdvertDialog {
  ID: number
  DialogType: 'img' | 'text'
  /** Address of the picture or of the text file. */
  Source: string
  Size: 'large' | 'middle' | 'small'
  /** Address of the text that says what a tap does. */
  DialogScript: string
}

export interface HomeMessage {
  type: number
  /** Formatted text; for the types 5 and 6 a JSON text with `Title` and `ProName`. */
  info: string
  addtime: string
}

/** An article, a question or a live lesson of the community. */
export interface RecommendedItem {
  type: '社区' | '问答' | '直播' | (string & {})
  title: string
  id: number
  /** Address of a picture, may be empty. */
  img: string
  tag: string[]
  /** Author. */
  name: string
  articleDate: string
}

const readRecommended = (answer: unknown): RecommendedItem[] =>
  rowsOf(answer).map((row) => ({
    type: textOf(row.type),
    title: textOf(row.title),
    id: numberOf(row.id) ?? 0,
    img: textOf(row.img),
    tag: Array.isArray(row.tag) ? row.tag.map(textOf).filter(Boolean) : [],
    name: textOf(row.name),
    articleDate: textOf(row.articleDate),
  }))

/** A counselor's week in figures. The figures about blood pressure have the same names as those about glucose. */
export interface CounselorWeekStatistics extends Partial<Record<(typeof weekFigures)[number], number>> {
  /** What is urgent; a kind without news may be missing. */
  FirstHandle: { 系统消息?: { remark: string } } & Partial<Record<(typeof urgentKinds)[number], UrgentPatient>>
}
export interface UrgentPatient {
  name: string
  /** The value, ready to be shown. */
  sugar: string
  time: string
}

const weekFigures = [
  // Readings on target, from 0 to 1: last week, this week, and all patients of the system.
  'LastWeekNormalSugarRatio',
  'ThisWeekNormalSugarRatio',
  'AllCountryNormalSugarRatio',
  // Patients with low, normal and high readings.
  'LastWeekLowSugarPatientCount',
  'ThisWeekLowSugarPatientCount',
  'LastWeekNormalSugarPatientCount',
  'ThisWeekNormalSugarPatientCount',
  'LastWeekHighSugarPatientCount',
  'ThisWeekHighSugarPatientCount',
  'AllPatient',
  // Patients who should test this week, who did, and who did last week.
  'PlanTestSugarCount',
  'RealityTestSugarCount',
  'LastWeekTestSugarCount',
] as const
export const urgentKinds = ['低血糖', '高血糖', '未达标', '新加入'] as const

/** Without an answer nobody knows whether something is urgent, so it must not look like a week without news. */
function readWeek(answer: unknown): CounselorWeekStatistics | null {
  if (!answer) return null
  const row = rowOf(answer)
  const given = isRow(row.FirstHandle) ? row.FirstHandle : {}
  const { 系统消息: news } = given
  const urgent = urgentKinds.flatMap((kind) => {
    const entry = given[kind]
    if (!isRow(entry)) return []
    return [[kind, { name: textOf(entry.name), sugar: textOf(entry.sugar), time: textOf(entry.time) }]]
  })
  return {
    ...figures(row, ...weekFigures),
    FirstHandle: { ...(isRow(news) && { 系统消息: { remark: textOf(news.remark) } }), ...Object.fromEntries(urgent) },
  }
}

/** What a counselor's home tab is about: "0" glucose, "1" blood pressure. */
export type HomeDisplayScheme = '0' | '1'

/** Where the latest order is. */
export interface OrderExpressTip {
  OrderID: number | string
  /** Texts joined by "[$]". */
  LastExpress: string
  Status: number
  PayStatus: number
  TransferNo: string
  logisCompany: string
}

/** The requests of the home tab. */
export const homeEndpoints = {
  GetAreaTool: endpoint.post<AreaQuery, AreaItem[]>('/HomeArea/GetAreaTool', readAreaItems),
  GetAreaBanner: endpoint.post<AreaQuery, AreaItem[]>('/HomeArea/GetAreaBanner', readAreaItems),
  /** The advert of the day, if there is one. `alias` names the installation. */
  GetDialog: endpoint.post<AreaQuery & { alias: string }, AdvertDialog | null>(
    '/HomeArea/GetDialog/2.9.3',
    recordOrNull,
  ),
  GetMainAreaMessage: endpoint.post<void, HomeMessage[]>('/HomeArea/GetMainAreaMessage/2.9.3/', (answer) =>
    rowsOf(answer).map((row) => ({
      type: numberOf(row.type) ?? 0,
      info: textOf(row.info),
      addtime: textOf(row.addtime),
    })),
  ),
  /** The agreement that is still to be accepted: its id, and the address of its text. `mid` names the installation. */
  privacyAgreement: endpoint.get<AreaQuery & { mid: string }, { id: number; content: string } | null>(
    '/HomeArea/privacyAgreement',
    recordOrNull,
  ),
  setprivacyAgreement: endpoint.post<{ mid: string; id: number }, void>('/HomeArea/setprivacyAgreement'),

  /** Only the first record counts. */
  GetPatientMainGlusoce: endpoint.post<void, { [Field in keyof GlucoseSummary]: string | null }[]>(
    '/PatientGlucose/GetPatientMainGlusoce/2.9.4',
    recordsOf,
  ),
  /** Per cent of the patient's readings on target. */
  getNormalRatio: endpoint.getNew<{ UserID: UserId }, number | string>('/patient/sugar/getNormalRatio', countOf),
  GetPatientThisWeekSugarPlan: endpoint.getNew<void, WeekPlanTotals>('/patient/sugar/getThisWeekSugarTotal', (answer) =>
    figures(rowIfAny(answer), 'planTime', 'finishPlanTime', 'normalTime', 'highTime', 'lowTime'),
  ),
  /** The counselor's week: glucose, then blood pressure. */
  Docmainpage: endpoint.getNew<void, CounselorWeekStatistics | null>('/Home/getConsultantSugarData', readWeek),
  DocmainBppage: endpoint.getNew<void, CounselorWeekStatistics | null>(
    '/Home/getConsultantBloodpRessureData',
    readWeek,
  ),
  GetHotArticles: endpoint.getNew<{ topicId: '0'; strTitle: ''; pageIndex: 1; pageSize: 20 }, RecommendedItem[]>(
    '/Home/getHotArticles',
    readRecommended,
  ),

  /** The patient's own records; `dlm0` is the number of the bound glucose meter. */
  Info: endpoint.post<void, { dlm0?: MeterNumber }[] | null>('/PatientInfo/Info/2.9.3/', recordsOf),
  /**
   * The same with the profile, which is complete when none of these is empty: sex, type of diabetes, height, weight, date
   * of the diagnosis, birth date, complications.
   */
  InfoNew: endpoint.post<
    void,
    Partial<Record<'yhxb' | 'tnblx' | 'yhsg' | 'yhtz' | 'hbtime' | 'csny' | 'bfz', unknown>>[] | null
  >('/PatientInfo/Info/2.9.4/', recordsOf),

  GetOrderProductExpress: endpoint.getShop<void, OrderExpressTip[]>('/APIHome/GetOrderProductExpress', recordsOf),
  /** If `openAd` is set, the shop shows no pop-ups. */
  IsCountHospitalNotOpenAd: endpoint.getShop<void, { openAd?: unknown }>(
    '/APIProduct/IsCountHospitalNotOpenAd',
    recordOf,
  ),
  setMainReportDisplayScheme: endpoint.postNew<{ option: HomeDisplayScheme }, void>(
    '/consultant/pagecustom/setMainReportDisplayScheme',
  ),
  /** "0" until the counselor has chosen. */
  getMainReportDisplayScheme: endpoint.getNew<void, HomeDisplayScheme>(
    '/consultant/pagecustom/getMainReportDisplayScheme',
    (answer) => (textOf(answer) || '0') as HomeDisplayScheme,
  ),
}
