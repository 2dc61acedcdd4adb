import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import type { MeasuringReply, ScaleBinding } from '@/nativeplugins/ppScalePlugin'
import { readBinding, readBodyFatRecord, readBodyFatRecords, readDailyWeights } from './bodyFatAnswers'
import type { BodyField } from './bodyFields'

/** One weighing. */
export interface BodyFatRecord extends Readonly<Record<BodyField, string>> {
  id: number
  /** "yyyy-MM-dd hh:mm:ss" */
  time: string
  /** "manual" for what was entered by hand. */
  datasource: string
  datasourcename: string
  /** The age with which the scale has calculated, in years; empty or 0 for what was entered by hand. */
  ppAge: string
}

/** A weighing as it is sent, with all the fields that the scale has given. */
export interface BodyFatEntry {
  /** "yyyy-MM-dd hh:mm:ss" */
  time: string
  ppWeightKg: number | string
  [field: string]: unknown
}

/** The latest weighing of a day. */
export interface DailyWeightPoint {
  syncdate: string
  /** kg */
  weight_kg: number | undefined
  /** Body fat, %; undefined where the day's weight was entered by hand. */
  percentage: number | undefined
}

/** Days as "yyyy-MM-dd". */
export interface WeightDays {
  start: string
  end: string
}

/** Weighings and the bound scale of the logged-in user. */
export const bodyFatEndpoints = {
  BindPpScale: endpoint.post<ScaleBinding, void>('/BodyFatSteelyard/bind'),
  UnBindPpScale: endpoint.post<{ bleAddress: string }, void>('/BodyFatSteelyard/unbind'),
  /** null: none is bound. */
  getSteelyard: endpoint.post<void, ScaleBinding | null>('/BodyFatSteelyard/getSteelyard', readBinding),

  syncData: endpoint.post<BodyFatEntry, void>('/BodyFatSteelyard/syncData'),
  /** Newest first; `page` counts from 1. Counselors ask for their patients, too. */
  getBodyFatData: endpoint.post<{ bbsid: BbsuserId; page: number; size: number }, BodyFatRecord[]>(
    '/BodyFatSteelyard/getBodyFatData',
    readBodyFatRecords,
  ),
  /** null: it does not exist, or has been deleted. */
  getBodyFatDetail: endpoint.post<{ id: number }, BodyFatRecord | null>(
    '/BodyFatSteelyard/getBodyFatDetail',
    readBodyFatRecord,
  ),
  removePpScaleData: endpoint.post<{ id: number }, void>('/BodyFatSteelyard/remove'),

  getEveryDayLatestWeightLine: endpoint.getNew<WeightDays, DailyWeightPoint[]>(
    '/PatientBodyfatSteelyard/getEveryDayLatestWeightLine',
    readDailyWeights,
  ),
  getEveryDayLatestWeightLineDoctor: endpoint.getNew<WeightDays & { patbbs: BbsuserId }, DailyWeightPoint[]>(
    '/consultant/patbodyfat/getEveryDayLatestWeightLine',
    readDailyWeights,
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    BindPpScaleDeviceSuccess: NoPayload
    UnBindPpScaleDeviceSuccess: NoPayload
    /** The user's weighings have changed, or the answer to a change was lost. */
    SAVE_PPSCALE_DATA_SUCCESS: NoPayload
    DELETE_PPSCALE_DATA_SUCCESS: NoPayload
    /** What a scale tells while somebody stands on it. */
    MEASUREBODYFAT_EVENT: MeasuringReply
  }
}
