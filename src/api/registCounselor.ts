import { endpoint } from '@/common/endpoint'
import { addressOf, isRow, numberOf, recordsOf, rowsOf, textOf, withTexts } from './answers'

/** How far the review of a counselor's application has come. */
export interface CounselorReviewState {
  /** 0 no application, 1 and 4 under review, 2 and 5 approved, 3 and 6 refused. */
  state: number
  /** The reviewer's reason. */
  remark: string
  /** The state in words for the user. */
  msg: string
}

/** The application of somebody who wants to become a counselor. */
export interface CounselorApplication {
  Mobile: string
  /** `Pwd` and `PwdConfirm`: the MD5 digest of an empty password, since the form asks for none. */
  Pwd: string
  PwdConfirm: string
  DoctorName: string
  Sex: string
  BirthDate: string
  DoctorTitle: string
  DoctorPosition: string
  /** Address of the photo of the work badge. */
  Certificate: string
  HospitalProvince: string
  HospitalCity: string
  /** Province and city with a space between them. */
  HospitalProvinceAndCity: string
  HospitalName: string
  HospitalDepartment: string
  HospitalTel: string
  InviteCode: string
  SmsCode: string
}

/** An earlier application, in the server's short names. */
export interface CounselorReviewDetail {
  /** Phone number, name, sex and birth date. */
  zxssj: string
  zxsmc: string
  zxsxb: string
  csrq: string
  /** Position. */
  zw: string
  /** Address of the photo of the work badge. */
  zz: string
  /** Province, city and hospital. */
  sfmc: string
  csmc: string
  yymc: string
  HospitalDepartment: string
}

const readReview = (answer: unknown): CounselorReviewState | null =>
  isRow(answer) ? { state: numberOf(answer.state) ?? 0, remark: textOf(answer.remark), msg: textOf(answer.msg) } : null

const readDetails = (answer: unknown): CounselorReviewDetail[] =>
  rowsOf(answer).map((row) =>
    withTexts(row, 'zxssj', 'zxsmc', 'zxsxb', 'csrq', 'zw', 'zz', 'sfmc', 'csmc', 'yymc', 'HospitalDepartment'),
  )

export const isUnderReview = ({ state }: CounselorReviewState): boolean => state === 1 || state === 4
export const isRefused = ({ state }: CounselorReviewState): boolean => state === 3 || state === 6

/** The registration of counselors. */
export const registCounselor = {
  CertReviewProgress: endpoint.post<{ mobile: string }, CounselorReviewState | null>(
    '/RegisterDoctor/CertReviewProgress/2.9.3',
    readReview,
  ),
  /** The first record counts; an empty list for somebody who has not applied. */
  GetReviewDetail: endpoint.post<void, CounselorReviewDetail[]>('/RegisterDoctor/GetReviewDetail/2.9.3', readDetails),
  /** The photo as a data URL; answers its address. */
  UpCert: endpoint.post<{ piccode: string }, string>('/RegisterDoctor/UpCert/2.9.3', addressOf),
  /** `timestamp` and `sign` come from `generateSignInfo(phone)`. */
  RegisterSmsCode: endpoint.post<{ registerToken: ''; phone: string; timestamp: string; sign: string }, void>(
    '/RegisterDoctor/RegisterSmsCode/2.9.3',
  ),
  /** Answers the token with which the applicant is logged in. */
  RegisterDoctor: endpoint.post<CounselorApplication, string>('/RegisterDoctor/Doctor/2.9.4', textOf),
  HospitalInfo: endpoint.post<{ province: string; city: string }, { Hosname: string }[]>(
    '/RegisterDoctor/HospitalInfo/2.9.3',
    recordsOf,
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** The counselor goes on to the home tab, so the dialog about the refused application may close. */
    CounselorFreeRefusedPopupClose: NoPayload
  }
}
