import type { HospitalGlucoseRecord, WardReadingsQuery, WardReportDay } from '@/api/hospitalData'
import { glucoseText, levelOf } from '@/api/glucoseRules'
import { formatToDay, getDayBeforeDay, getThisWeekStartAndEnd, getTimeStamp } from '@/common/dateFormat'
import type { BbsuserId } from '@/common/ids'
import type { Tip } from '@/components/common/chart/chart'
import { cssLength } from '@/components/common/cssLength'
import type { CurveReading } from '@/components/common/readings/readings'

/**
 * The patient whose ward readings are shown. Only a counselor's request names the patient; patients are known by their
 * login.
 */
export type WardPatient = Pick<WardReadingsQuery, 'mobile' | 'bbsid'>

/**
 * The patient of a counselor's screen. Both the phone number and the id are sent, since hospitals know patients by either.
 */
export const wardPatient = ({ mobile = '', BbsuserId }: { mobile?: string; BbsuserId: BbsuserId }): WardPatient => ({
  mobile,
  bbsid: BbsuserId,
})

/** Asks for a page of the readings of all days. */
export const wardQuery = (patient: WardPatient, { num, size }: { num: number; size: number }): WardReadingsQuery => ({
  ...patient,
  pageIndex: num,
  pageSize: size,
  startTime: '',
  endTime: '',
})

/** Asks for all readings of this week at once. */
export function thisWeekQuery(patient: WardPatient): WardReadingsQuery {
  const { startWeekDay: startTime, endWeekDay: endTime } = getThisWeekStartAndEnd()
  return { ...patient, pageIndex: 1, pageSize: 99, startTime, endTime, timePeriod: '' }
}

/** This week's seven days, Monday first; a ward reports only the days on which it has measured. */
export function thisWeekOf(report: readonly WardReportDay[]): WardReportDay[] {
  const [first] = report
  if (!first) return []
  const nothing = first.periods.map(({ name }) => ({ name, readings: [] }))
  const { endWeekDay } = getThisWeekStartAndEnd()
  return [7, 6, 5, 4, 3, 2, 1].map((days) => {
    const day = getDayBeforeDay(endWeekDay, days)
    return { periods: nothing, ...report.find((row) => formatToDay(row.day) === day), day }
  })
}

/**
 * The names of all periods. Those of the latest day come first, then any that only earlier days have, so that no reading is
 * hidden.
 */
export const periodsOf = (days: readonly WardReportDay[]): string[] => [
  ...new Set(days.flatMap(({ periods }) => periods.map(({ name }) => name))),
]

/** The width of the ward's table, for the element that scrolls it. */
export const wardTableStyle = (days: readonly WardReportDay[]) => ({
  '--day-table-width': cssLength(172 + 140 * periodsOf(days).length),
})

/** False if the ward has written a reason in place of a value, such as "外出检查". */
export const isMeasured = ({ GluValue }: HospitalGlucoseRecord): boolean => /^\d/.test(String(GluValue))

/** The value as a text; if it is missing, the judgement. */
export const wardText = ({ GluValue, GluRange }: HospitalGlucoseRecord): string =>
  glucoseText(Number(GluValue) === 0 ? GluRange : GluValue)

/** The text of the bubble at a touched reading of a ward's curve. */
export const wardTip: Tip = ({ place, value }) => `${place} 血糖:${value}`

/** If there is a judgement but no number, the meter has shown LO or HI. */
const beyond = { low: 'LOW', high: 'HIGH', normal: null } as const

export function wardCurveReading(reading: HospitalGlucoseRecord): CurveReading {
  const mark = levelOf(reading.GluRange)
  const number = isMeasured(reading) ? parseFloat(String(reading.GluValue)) : 0
  return { at: getTimeStamp(reading.GluTime), value: number || beyond[mark ?? 'normal'], mark, period: reading.GluType }
}
