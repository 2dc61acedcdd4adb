import { endpoint } from '@/common/endpoint'
import type { UserId } from '@/common/ids'
import { figures, flagOf, idOf, type Row, rowIfAny, rowsOf } from './answers'

/** Glucose values that raise an alarm, in mmol/L; undefined if the server has sent none. */
export interface CriticalValues {
  sugarLow: number | undefined
  sugarHigh: number | undefined
}

/** A part of every day in which no alarm comes. */
export interface NotDisturbPeriod {
  ID: number | string
  /** "22:30:00"; some servers write a day in front. */
  StartTime: string
  EndTime: string
}

/** The times stay as they came: `textOf` would take midnight of the first day of all for a missing date. */
const readPeriod = (row: Row): NotDisturbPeriod => ({
  ...row,
  ID: idOf(row.ID),
  StartTime: String(row.StartTime ?? ''),
  EndTime: String(row.EndTime ?? ''),
})

/** Settings for messages: when they may come, and which glucose values raise an alarm. */
export const noticeSettingEndpoints = {
  /** Whether the user follows the company's WeChat account. Only followers get messages by WeChat. */
  isSubWx: endpoint.getNew<void, boolean | 0>('/MyHome/isSubWx', flagOf),
  /** Empty until the user has set them. */
  GetPatientSugarCrisis: endpoint.get<{ ysbh: UserId }, CriticalValues>(
    '/PatientSugarCrisisNotice/GetPatientSugarCrisis/2.9.3',
    (answer) => figures(rowIfAny(answer), 'sugarLow', 'sugarHigh'),
  ),
  PostPatientSugarCrisis: endpoint.post<{ ysbh: UserId; SugarHigh: number; SugarLow: number }>(
    '/PatientSugarCrisisNotice/PostPatientSugarCrisis/2.9.3',
  ),
  GetNotDisturb: endpoint.get<{ ysid: UserId }, NotDisturbPeriod[]>('/DoctorNotDisturb/GetNotDisturb/2.9.3', (answer) =>
    rowsOf(answer).map(readPeriod),
  ),
  /** Times of the day: "8:00:00". */
  PostNotDisturb: endpoint.post<{ ysid: UserId; startTime: string; endTime: string }>(
    '/DoctorNotDisturb/PostNotDisturb/2.9.3',
  ),
  /** `id`: a list as JSON text. */
  DeleteNotDisturb: endpoint.post<{ id: string }>('/DoctorNotDisturb/DeleteNotDisturb/2.9.3'),
}
