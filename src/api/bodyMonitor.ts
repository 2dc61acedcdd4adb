import { endpoint } from '@/common/endpoint'
import type { BbsuserId } from '@/common/ids'
import { recordsOf } from './answers'

/** 1 glycated haemoglobin, 2 albumin in the urine. */
export type BodyMonitorItem = 1 | 2

/** One laboratory value. */
export interface BodyMonitorRecord {
  nid: string | number
  monitorItemId: BodyMonitorItem
  monitorItemName: string
  monitorVal: number | string
  monitorItemUnit: string
  /** Time of the test. */
  monitorDate: string
}

/** A laboratory value as it is sent. */
export interface NewBodyMonitorValue {
  monitorItemId: BodyMonitorItem
  monitorVal: number
  /** "yyyy-MM-dd hh:mm:ss" */
  monitorDate: string
}

/** `page` counts from 1; an empty `start` or `end` sets no bound. */
interface Query {
  patbbsid: BbsuserId
  page: number
  size: number
  start: string
  end: string
}

/** Laboratory values that patients enter themselves. */
export const bodyMonitorEndpoints = {
  getBodyMonitorData: endpoint.getNew<Query, BodyMonitorRecord[]>('/patient/BodyMonitor/getBodyMonitorData', recordsOf),
  createBodyMonitorData: endpoint.postNew<NewBodyMonitorValue, void>('/patient/BodyMonitor/createBodyMonitorData'),
  delBodyMonitorData: endpoint.postNew<Pick<BodyMonitorRecord, 'nid'>, void>('/patient/BodyMonitor/delBodyMonitorData'),
  /** The values of a counselor's patient. */
  consultantGetBodyMonitorData: endpoint.getNew<Query, BodyMonitorRecord[]>(
    '/consultant/patBodyMonitor/getBodyMonitorData',
    recordsOf,
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** A laboratory value was entered. */
    BODY_PHYSICAL_SAVE_SUCCESS: NoPayload
  }
}
