import type { HospitalGlucoseRecord, WardReadingsQuery, WardReportDay } from '@/api/hospitalData'
import { glucoseText, levelOf } from '@/api/glucoseRules'
import { formatToDay, getDayBeforeDay, getThisWeekStartAndEnd, getTimeStamp } from '@/common/dateFormat'
import type { BbsuserId } from '@/common/ids'
import type { Tip } from '@/components/common/chart/chart'
import { cssLength } from '@/components/common/cssLength'
import type { CurveReading } from '@/components/common/readings/readings'

/** Whose ward readings are shown: a counselor names the patient; for a patient the server goes by the login. */
export type WardPatient = Pick<WardReadingsQuery, 'mobile' | 'bbsid'>

/** As a counselor's screens name a patient; the hospital may know either. */
export const wardPatient = ({ mobile = '', BbsuserId }: { mobile?: string; BbsuserId: BbsuserId }): WardPatient => ({
  mobile,
  bbsid: BbsuserId,
})

/** The whole stay, page by page. */
export const wardQuery = (patient: WardPatient, { num, size }: { num: number; size: number }): WardReadingsQuery => ({
  ...patient,
  pageIndex: num,
  pageSize: size,
  startTime: '',
  endTime: '',
})

/** From Monday to Sunday, in one answer. */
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

/** As the latest day names them; one that only earlier days have comes last, so that no reading is hidden. */
export const periodsOf = (days: readonly WardReportDay[]): string[] => [
  ...new Set(days.flatMap(({ periods }) => periods.map(({ name }) => name))),
]

/** For what scrolls the ward's table. */
export const wardTableStyle = (days: readonly WardReportDay[]) => ({
  '--day-table-width': cssLength(172 + 140 * periodsOf(days).length),
})

/** A ward also writes down why there is no value: "外出检查". */
export const isMeasured = ({ GluValue }: HospitalGlucoseRecord): boolean => /^\d/.test(String(GluValue))

/** The judgement stands in for a value that is missing. */
export const wardText = ({ GluValue, GluRange }: HospitalGlucoseRecord): string =>
  glucoseText(Number(GluValue) === 0 ? GluRange : GluValue)

/** Of a touched reading in a ward's curve. */
export const wardTip: Tip = ({ place, value }) => `${place} 血糖:${value}`

/** Without a number, a judgement tells that the meter has shown LO or HI. */
const beyond = { low: 'LOW', high: 'HIGH', normal: null } as const

export function wardCurveReading(reading: HospitalGlucoseRecord): CurveReading {
  const mark = levelOf(reading.GluRange)
  const number = isMeasured(reading) ? parseFloat(String(reading.GluValue)) : 0
  return { at: getTimeStamp(reading.GluTime), value: number || beyond[mark ?? 'normal'], mark, period: reading.GluType }
}
