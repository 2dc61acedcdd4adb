import { endpoint } from '@/common/endpoint'
import type { BbsuserId, MeterNumber, UserId } from '@/common/ids'
import { numberOf, rowsOf, textOf, withTexts } from './answers'

/* The user's own account: `import * as setting from '@/api/setting'`, then `setting.bindSugarDevice`. */

/** The models of glucose meters for which the app has a guide; the server may name others. */
export type GlucoseMeterModel = '947' | 'RT-3' | 'RT-3 NET' | 'RT-2'

/** The patient's own glucose meter. */
export interface GlucoseMeterBinding {
  /** The device number, which the meter's QR code holds. */
  number: MeterNumber
  /** Address of a picture of the model. */
  img: string
  /** Name of the model, for the user. */
  name: string
  type: GlucoseMeterModel | (string & {})
}

export interface UserInfo {
  name: string
  /** Address of the head picture. */
  headimg: string
  /** Balance of 禾点 points. */
  integral: number
  usertag: { tag_name: string; tag_theme_color: string }[]
  /** Absent while no meter is bound, and for a counselor. */
  device?: GlucoseMeterBinding
}

/** A counter on the 我的 tab. */
export interface IconState {
  id: number
  /** Names the cell of the grid. */
  key: string
  count: number
  /** A red dot. */
  remind: boolean
  /** False hides the cell. */
  show?: boolean
}

/** The same from the shop. */
export interface ShopIconState {
  key: string
  count: number
  /** A red dot. */
  read: 'true' | 'false'
}

export interface CommunityCounts {
  followAuthor: number
  fan: number
  articlePraise: number
  articleBrowse: number
}

type GlucoseSlotKey =
  | 'dawnBefore'
  | 'breakfastBefore'
  | 'breakfastAfter'
  | 'lunchBefore'
  | 'lunchAfter'
  | 'dinnerBefore'
  | 'dinnerAfter'
  | 'sleepBefore'

/** Start and end ("HH:mm") of the eight measuring periods. */
export type GlucoseTimeSlots = Record<GlucoseSlotKey | `${GlucoseSlotKey}End`, string>
/** Their ends may be the server's business. */
export type GlucoseSlotStarts = Record<GlucoseSlotKey, string> & Partial<GlucoseTimeSlots>

/** One kind of message with the channels through which it can come. */
export interface MessageSubscription {
  id: number
  name: string
  ways: SubscriptionChannel[]
}

export interface SubscriptionChannel {
  /** 1 system notice, 2 message in the app, 3 WeChat; the server may name others. */
  id: number
  name: string
  /** The user has subscribed. */
  sub: boolean
}

interface SubscriptionChange {
  messageid: number
  channelid: number
  sub: boolean
}

const readSubscriptions = (answer: unknown): MessageSubscription[] =>
  rowsOf(answer).map(({ id, name, ways }) => ({
    id: numberOf(id) ?? 0,
    name: textOf(name),
    ways: rowsOf(ways).map((way) => ({
      id: numberOf(way.id) ?? 0,
      name: textOf(way.name),
      sub: way.sub === true || numberOf(way.sub) === 1,
    })),
  }))

/** The patient's counselor, or the team that looks after the patient. */
interface ConsultantCard {
  id: UserId
  bbsId: BbsuserId
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  headimg: string
  hospital: string
  userMedal: { img: string }[]
  teamid: number
  team_name: string
  /** Shown as a team. */
  show_team: boolean
}

interface TeamMember {
  docid: UserId
  doc_bbsid: BbsuserId
  doc_name: string
  doc_img: string
  position: string
  hospital: string
  personalProfile: string
  userMedal: { img: string }[]
}

interface TeamInfo {
  team_name: string
  hospital_province: string
  hospital_city: string
  /** Rich text. */
  team_des: string
}

/** Where the latest order is. */
export interface OrderExpressTip {
  OrderID: number
  /** Texts joined by "[$]". */
  LastExpress: string
  Status: number
  PayStatus: number
  TransferNo: string
  logisCompany: string
}

/** What a counselor's home tab is about: "0" glucose, "1" blood pressure. */
export type HomeDisplayScheme = '0' | '1'

interface ScoreExpire {
  /** 禾点 points that expire soon. */
  Integral: number
  Show: boolean
  RuleContent: string
}

/** `version`: "native version(resource version)"; `Remark` has line breaks. */
export const UpgradeLog = endpoint.post<{ version: string }, { Version: string; Remark: string }[]>(
  '/AppAbout/UpgradeLog/2.9.3/',
  (answer) => rowsOf(answer).map((row) => withTexts(row, 'Version', 'Remark')),
)
export const getUserInfo = endpoint.getNew<void, UserInfo>('/MyHome/getUserInfo/v1')
export const getIconState = endpoint.getNew<void, IconState[]>('/MyHome/getIconState')
/** Answers the address of the picture. */
export const GetMiniProgramQRCode = endpoint.post<void, string>('/WechatMiniProgram/GetMiniProgramQRCode')
export const CountOrderAll = endpoint.getShop<void, ShopIconState[]>('/APIHome/CountOrderAll')
/** Takes the red dot of an `IconState` away. */
export const setIconState = endpoint.postNew<{ id: number }, void>('/MyHome/setIconState')
/** The old and the new password, each as its MD5 in hexadecimal digits. */
export const ChangePwd = endpoint.postNew<{ old: string; change: string }, void>('/user/ChangePwd')
/** The picture as Base64. */
export const setHeadImg = endpoint.postNew<{ picCode: string }, void>('/MyHome/setHeadImg')
/** The counselor's own record. */
export const getConsultantAccountInfo = endpoint.getNew<void, UserInfo>('/MyHome/getConsultantAccountInfo')
/** The whole record, as it came. */
export const setSugarTimeSlot = endpoint.postNew<GlucoseTimeSlots, void>('/MyHome/setSugarTimeSlot')
export const getSugarTimeSlot = endpoint.getNew<void, GlucoseTimeSlots>('/MyHome/getSugarTimeSlot')
export const getCommunityCount = endpoint.getNew<void, CommunityCounts>('/MyHome/getCommunityCount')
/** The token says whether a meter is bound, so refresh it after this and the next. */
export const bindSugarDevice = endpoint.postNew<{ number: MeterNumber }, void>('/MyHome/bindSugarDevice')
export const unbindSugarDevice = endpoint.postNew('/MyHome/unbindSugarDevice')
/** No screen sends it. */
export const GetAdminUserCash = '/Withdrawal/GetAdminUserCash'
/** `liveat`: year, month and day joined by "-". */
export const createLiveReservation = endpoint.postNew<{ title: string; liveat: string }, void>(
  '/MyHome/createLiveReservation',
)
/** What is subscribed, and the change of one channel: a counselor's, then a patient's. */
export const getConsultantMessageSubSetting = endpoint.getNew<void, MessageSubscription[]>(
  '/MyHome/getConsultantMessageSubSetting',
  readSubscriptions,
)
export const setConsultantMessageSubSetting = endpoint.postNew<SubscriptionChange, void>(
  '/MyHome/setConsultantMessageSubSetting',
)
export const getPatientMessageSubSetting = endpoint.getNew<void, MessageSubscription[]>(
  '/MyHome/getPatientMessageSubSetting',
  readSubscriptions,
)
export const setPatientMessageSubSetting = endpoint.postNew<SubscriptionChange, void>(
  '/MyHome/setPatientMessageSubSetting',
)
/** Whether the account has a password. */
export const isPwd = endpoint.getNew<void, boolean>('/user/isPwd')
/** Sends a code; `code` is empty. */
export const BindMobileSmsCode = endpoint.post<{ phone: string; code: '' }, void>(
  '/RegisterBBSUser/BindMobileSmsCode/2.9.3/',
)
/** The token says whether a phone is bound, so refresh it afterwards. */
export const UserBindMobile = endpoint.post<{ phone: string; phoneCode: string }, void>(
  '/RegisterBBSUser/UserBindMobile/2.9.3/',
)
/** Empty for a patient without a counselor. */
export const getConsultantInfo = endpoint.getNew<void, ConsultantCard | null>('/patient/consultant/getConsultantInfo')
export const getTeamDescriptionMembers = endpoint.getNew<{ teamid: number }, TeamMember[]>(
  '/ConsultantTeam/getTeamDescriptionMembers',
)
export const getTeamInfo = endpoint.getNew<{ teamid: number }, TeamInfo>('/patient/consultant/getTeamInfo')
/** Whether the patient may leave the counselor. */
export const isUnBindConsultant = endpoint.getNew<void, boolean>('/patient/consultant/showUnBindConsultant')
/** The token names the counselor, so refresh it afterwards. */
export const unBindConsultant = endpoint.postNew('/patient/consultant/unBindConsultant')
export const GetOrderProductExpress = endpoint.getShop<void, OrderExpressTip[]>('/APIHome/GetOrderProductExpress')
/** A set `openAd` keeps the shop's pop-ups away. */
export const IsCountHospitalNotOpenAd = endpoint.getShop<void, { openAd?: unknown }>(
  '/APIProduct/IsCountHospitalNotOpenAd',
)
export const setMainReportDisplayScheme = endpoint.postNew<{ option: HomeDisplayScheme }, void>(
  '/consultant/pagecustom/setMainReportDisplayScheme',
)
/** "0" until the counselor has chosen. */
export const getMainReportDisplayScheme = endpoint.getNew<void, HomeDisplayScheme>(
  '/consultant/pagecustom/getMainReportDisplayScheme',
  (answer) => (textOf(answer) || '0') as HomeDisplayScheme,
)
export const getUserScoreExpire = endpoint.getNew<void, ScoreExpire>('/MyHome/getUserScoreExpire')

declare module '@/common/events' {
  interface AppEvents {
    /** The user record as the 我的 tab now holds it; without a name after a logout. */
    EVENT_USER_INFO_CHANGE: UserInfo
  }
}
