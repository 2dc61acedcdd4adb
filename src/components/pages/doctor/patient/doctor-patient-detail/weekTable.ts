import type { GlucoseReportRow } from '@/api/glucose'
import { formatToDay, getDayBeforeDay } from '@/common/dateFormat'

const noReadings: Omit<GlucoseReportRow, 'cdate'> = {
  lc: [],
  zcq: [],
  zch: [],
  wcq: [],
  wch: [],
  wwcq: [],
  wwch: [],
  sc: [],
}

/**
 * The seven days up to this one, newest first. The report has no row for a day without readings, so it gets an empty
 * one here.
 */
export function weekUntil(lastDay: string, report: readonly GlucoseReportRow[]): GlucoseReportRow[] {
  return [1, 2, 3, 4, 5, 6, 7].map((days) => {
    const cdate = getDayBeforeDay(lastDay, days)
    return { ...noReadings, ...report.find((row) => formatToDay(row.cdate) === cdate), cdate }
  })
}
