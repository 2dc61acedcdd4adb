import { endpoint } from '@/common/endpoint'
import { idOf, rowsOf, textOf } from './answers'
import type { GlucosePeriod } from './glucose'

/** When a patient wants to be reminded of a test, every day. */
export interface GlucoseReminder {
  id: number | string
  /** As it is shown. */
  sugar_time: string
  /** The measuring period to which the test belongs. */
  sjd: GlucosePeriod
  remark: string
}

export interface NewGlucoseReminder {
  /** "2021-01-01 hh:mm:ss", of which only the time of day counts. */
  time: string
  sjd: GlucosePeriod
  remark: string
}

const readReminders = (answer: unknown): GlucoseReminder[] =>
  rowsOf(answer).map((row) => ({
    id: idOf(row.id),
    sugar_time: textOf(row.sugar_time),
    sjd: textOf(row.sjd) as GlucosePeriod,
    remark: textOf(row.remark),
  }))

/** The server reminds by WeChat, so only patients who follow the company's account can save a reminder. */
export const glucoseRemindEndpoints = {
  createRemind: endpoint.postNew<NewGlucoseReminder>('/SugarRemind/createRemind'),
  listReminds: endpoint.getNew<void, GlucoseReminder[]>('/SugarRemind/listReminds', readReminders),
  delRemind: endpoint.postNew<Pick<GlucoseReminder, 'id'>>('/SugarRemind/delRemind'),
}

declare module '@/common/events' {
  interface AppEvents {
    /** There is a new reminder. */
    SAVE_REMIND_SUCCESS: NoPayload
  }
}
