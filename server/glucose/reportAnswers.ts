/*
 * Turns a patient's readings into a report with one row per day and one column per period. The
 * readings are filtered first and grouped by byDay, and only then cut into pages, so a page holds
 * whole days. Access is decided by patientFor.
 */
import { glucoseEndpoints, type GlucoseRecord, type GlucoseReportRow } from '@/api/glucose'
import { glucosePeriods, valueText } from '@/api/glucoseRules'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { readingsOf } from './data'

const markNames = { HIGH: '高', NORMAL: '正常', LOW: '低', '': '' } as const

/** The report by day. */
export default function glucoseReport({ main }: LocalServers) {
  main.on(glucoseEndpoints.BloodSugarDataReport, (query, user) => {
    const { UserID, pageIndex, pageSize, startDate, endDate, timePeriod } = query
    const readings = readingsOf(patientFor(user, { UserId: UserID })).filter(
      ({ xtsjm, xgsjd }) =>
        xtsjm >= startDate && (!endDate || xtsjm <= endDate) && (!timePeriod || xgsjd === timePeriod),
    )
    return pageOf(byDay(readings), pageIndex, pageSize)
  })
}

function byDay(readings: readonly GlucoseRecord[]): GlucoseReportRow[] {
  const rows = new Map<string, GlucoseReportRow>()
  for (const reading of readings) {
    // Keeps the first ten characters, the date.
    const cdate = reading.xtsjm.slice(0, '2024-03-05'.length)
    const row = rows.get(cdate) ?? { cdate, lc: [], zcq: [], zch: [], wcq: [], wch: [], wwcq: [], wwch: [], sc: [] }
    // A Map keeps the order of first insertion, so days come out newest first, as the readings
    // came in.
    rows.set(cdate, row)
    const period = glucosePeriods.find(({ name }) => name === reading.xgsjd)
    const { xtbh, xtgd, isCrisis } = reading
    // A reading with an unknown period adds no cell, though its day still has a row.
    if (period) row[period.reportKey].push({ xtbh, name: valueText(reading), type: markNames[xtgd], isCrisis })
  }
  return [...rows.values()]
}
