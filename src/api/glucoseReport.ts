/*
 * Groups a flat list of readings into one row per day with a column per period, leaving the choice
 * of day to the caller's `dayOf`.
 */
import type { GlucoseRecord, GlucoseReportRow } from './glucose'
import { glucosePeriods, valueText } from './glucoseRules'

const markNames = { HIGH: '高', NORMAL: '正常', LOW: '低', '': '' } as const

/** Readings by day and period, in the order in which they come. */
export function reportOf(
  readings: readonly GlucoseRecord[],
  dayOf: (reading: GlucoseRecord) => string,
): GlucoseReportRow[] {
  const rows = new Map<string, GlucoseReportRow>()
  for (const reading of readings) {
    const cdate = dayOf(reading)
    const row = rows.get(cdate) ?? { cdate, lc: [], zcq: [], zch: [], wcq: [], wch: [], wwcq: [], wwch: [], sc: [] }
    rows.set(cdate, row)
    const period = glucosePeriods.find(({ name }) => name === reading.xgsjd)
    const { xtbh, xtgd, isCrisis } = reading
    // A reading without a known period gets no cell, yet its day already has a row, which may then
    // stay empty.
    if (period) row[period.reportKey].push({ xtbh, name: valueText(reading), type: markNames[xtgd], isCrisis })
  }
  return [...rows.values()]
}
