import { endpoint } from '@/common/endpoint'
import { rowsOf, texts } from './answers'

/** A patient with today's steps, as WeChat counts them. */
export interface PatientSteps {
  headimg: string
  /** Name. */
  yhxm: string
  /** Steps today. */
  drbs: string
  /** The patient's id at WeChat; empty if the patient has not linked WeChat. */
  unionid: string
}

export interface DaySteps {
  /** The day. */
  ymd: string
  /** Empty when nothing was counted. */
  num: string
}

export const stepCountEndpoints = {
  /** All patients of the counselor. */
  GetPatientWalkNum: endpoint.post<void, PatientSteps[]>('/Sports/GetPatientWalkNum/2.9.3', (answer) =>
    rowsOf(answer).map((row) => texts(row, 'headimg', 'yhxm', 'drbs', 'unionid')),
  ),
  /** The last seven days, today first; without `unionid` the user's own. */
  GetWalkNum: endpoint.post<{ unionid?: string }, DaySteps[]>('/Sports/GetWalkNum/2.9.3/', (answer) =>
    rowsOf(answer).map((row) => texts(row, 'ymd', 'num')),
  ),
}
