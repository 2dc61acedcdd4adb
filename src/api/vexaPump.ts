import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import type { BbsuserId } from '@/common/ids'
import type { FoundPump } from '@/nativeplugins/vexaPumpPlugin'
import { readPumpDevice, readPumpHistory, readPumpProfile, readPumpState } from './vexaPumpAnswers'

/** The bound pump. */
export interface PumpDevice extends FoundPump {
  /** "AI" and two numbers, as the pump tells them. */
  number: string
}

/**
 * What the pump said last. Amounts of insulin are texts, just as the patient's phone has sent them, so that nothing is
 * rounded.
 */
export interface PumpState {
  number: string
  /** Per cent. */
  battery: string
  /** What is left in the pump, in U. */
  dosage: string
  isInfusion: boolean | undefined
  /** Nothing gets through to the patient. */
  isBlock: boolean | undefined
  /** The basal mode in use; undefined: not known. */
  mode: PumpMode | undefined
  /** The present basal rate, in U/h. */
  baseRate: string
  /** Basal insulin that was infused so far, in U. */
  infusionBaseRate: string
  updateTime: string
}

export type PumpMode = 1 | 2

/** The hourly rates of a basal mode. */
export interface PumpBaseRateProfile {
  /** U a day. */
  total: string
  updateTime: string
  /** By the hour, from midnight; `rate` in U/h. */
  data: { time: string; rate: string }[]
}

export interface PumpHistory {
  updateTime: string
  data: PumpHistoryRecord[]
}

/** A day's total, a bolus or an alarm. */
export interface PumpHistoryRecord {
  /** "yyyy-MM-dd", with "hh:mm" for boluses and alarms. */
  time: string
  /** U; empty for alarms. */
  dosage: string
  /** Of a bolus, in minutes. */
  duration: string
  /** Of a bolus: see `getModeName`. */
  mode: string
  /** Of an alarm: see `getWarningStateName`. */
  state: string
}

/** A record as the phone reads it from the pump, stores it and sends it. */
export interface PumpRecord {
  /** How many records the pump has sent together, and the place of this one. */
  totalCount: number
  number: number
  /** Empty where the pump's clock was not set. */
  time: string
  dosage?: string
  mode?: string
  duration?: number
  state?: string
}

/** `id` counts the hours from 1. */
export interface ReadProfile extends PumpBaseRateProfile {
  data: { time: string; id: number; rate: string; unit: string }[]
}

/** `PumpState` as it is sent. Unknown values are left out. */
interface SentState extends OfPump, Partial<Omit<PumpState, 'number' | 'battery' | 'isInfusion' | 'isBlock'>> {
  battery?: number
  isInfusion?: 0 | 1
  isBlock?: 0 | 1
}

const sync = (path: string) => endpoint.post<OfPump & { updateTime: string; data: readonly PumpRecord[] }, void>(path)

interface OfPump {
  number: string
}

/** What a patient's phone has read from the insulin pump. null: nothing was sent yet. */
export const vexaPumpEndpoints = {
  BindVexapump: endpoint.post<Pick<PumpDevice, 'bleAddress' | 'bleName' | 'number'>, void>('/VexaPump/bind'),
  UnBindVexapump: endpoint.post<{ bleAddress: string }, void>('/VexaPump/unBind'),
  setDeciveInfo: endpoint.post<SentState, void>('/VexaPump/setDeciveInfo'),
  syncBasicmodeData: endpoint.post<OfPump & ReadProfile & { type: PumpMode }, void>('/VexaPump/syncBasicmodeData'),
  syncDailyamountData: sync('/VexaPump/syncDailyamountData'),
  syncLargedoseData: sync('/VexaPump/syncLargedoseData'),
  syncBasicrateData: sync('/VexaPump/syncBasicrateData'),
  syncWarningData: sync('/VexaPump/syncWarningData'),

  /** null: no pump is bound. */
  getBindInfo: endpoint.post<{ bbsid: BbsuserId }, PumpDevice | null>('/VexaPump/getBindInfo', readPumpDevice),
  getDeciveInfo: endpoint.post<OfPump, PumpState | null>('/VexaPump/getDeciveInfo', readPumpState),
  getBasicmodeData: endpoint.post<OfPump & { mode: PumpMode }, PumpBaseRateProfile | null>(
    '/VexaPump/getBasicmodeData',
    readPumpProfile,
  ),
  /** The whole insulin of each day. */
  getDailyamountData: endpoint.post<OfPump, PumpHistory | null>('/VexaPump/getDailyamountData', readPumpHistory),
  getLargedoseData: endpoint.post<OfPump, PumpHistory | null>('/VexaPump/getLargedoseData', readPumpHistory),
  /** The basal insulin of each day. */
  getBasicrateData: endpoint.post<OfPump, PumpHistory | null>('/VexaPump/getBasicrateData', readPumpHistory),
  getWarningData: endpoint.post<OfPump, PumpHistory | null>('/VexaPump/getWarningData', readPumpHistory),

  /** Full address of a static file: the pictures that recommend the pump. */
  vexapumpImageManage: `${envConfig.staticFilesUrl}/app/vexapump/vexapumpImageManage.json`,
}

declare module '@/common/events' {
  interface AppEvents {
    VEXAPUMP_DEVICE_SELECTED: PumpDevice
    VEXAPUMP_DEVICE_REMOVE: NoPayload
  }
}
