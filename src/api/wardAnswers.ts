import { formatToDay, getTimeStamp } from '@/common/dateFormat'
import { codeOf, innerRowsOf, isRow, numberOf, rowsOf, textOf } from './answers'
import type { HospitalGlucoseRecord, ReturnHospitalState, WardReportDay, WardSettings } from './hospitalData'

export const readWardSettings = (answer: unknown): WardSettings | null =>
  isRow(answer) ? { RelationWay: numberOf(answer.RelationWay) } : null

export const readConsent = (answer: unknown): ReturnHospitalState | null =>
  isRow(answer)
    ? { label: textOf(answer.label), isAgree: codeOf(answer.isAgree), hasModule: codeOf(answer.hasModule) }
    : null

export const readWardReadings = (answer: unknown): HospitalGlucoseRecord[] =>
  rowsOf(answer).map((row) => ({
    ...row,
    GluTime: textOf(row.GluTime),
    GluValue: textOf(row.GluValue),
    GluType: textOf(row.GluType),
    GluRange: textOf(row.GluRange) as HospitalGlucoseRecord['GluRange'],
    DeptName: textOf(row.DeptName),
    BedNo: textOf(row.BedNo),
    HospitalNum: textOf(row.HospitalNum),
    Nurse: textOf(row.Nurse),
  }))

/**
 * The report comes as a JSON text, which is empty if the ward has measured nothing. Each day has its date under "日期" and
 * its readings under the hospital's own names of the periods.
 */
export function readWardReport(text: string): WardReportDay[] {
  return rowsOf(JSON.parse(text || '[]')).map(({ 日期, ...periods }) => ({
    day: dayOf(textOf(日期)),
    periods: Object.entries(periods).map(([name, cells]) => ({
      name,
      readings: innerRowsOf(cells)
        .map(({ 血糖值, 高低值 }) => ({ value: textOf(血糖值), mark: textOf(高低值) }))
        .filter(({ value }) => value),
    })),
  }))
}

/** Some hospitals add a time of 00:00:00 to the day. */
const dayOf = (date: string): string => (Number.isNaN(getTimeStamp(date)) ? date : formatToDay(date))
