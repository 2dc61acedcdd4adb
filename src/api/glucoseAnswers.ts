import { isYes, numberOf, type Row, rowIfAny, rowOf, rowsOf, textOf, untouched } from './answers'
import type {
  GlucoseCounts,
  GlucosePeriodAverage,
  GlucoseRecord,
  GlucoseReportCell,
  GlucoseReportKey,
  GlucoseReportRow,
  GlucoseStatistics,
} from './glucose'
import { glucosePeriods, type OutOfRange } from './glucoseRules'

/** A remark like "12" and the code of a single factor may come as numbers. */
const wordsOf = (value: unknown) => (value === null || value === undefined ? value : textOf(value))

/**
 * A reading may lack its time or its period. The id becomes a number, so that it equals the same id in other answers.
 * Fields that no screen changes stay as they came, since they go back with an edit.
 */
export function readReading(answer: unknown): GlucoseRecord {
  const row = rowOf(answer)
  const { xtbh, yhbh, xtsjm, xgsjd, xtgd, isCrisis, dataSource, belong } = row
  return {
    ...row,
    ...untouched(row, 'xtdw', 'sbbh', 'tbsj'),
    yhbh: yhbh as GlucoseRecord['yhbh'],
    xtbh: numberOf(xtbh) ?? 0,
    xtbz: wordsOf(row.xtbz),
    bzImg: wordsOf(row.bzImg),
    xtsjm: textOf(xtsjm),
    xgsjd: textOf(xgsjd) as GlucoseRecord['xgsjd'],
    xtgd: textOf(xtgd) as GlucoseRecord['xtgd'],
    isCrisis: isYes(isCrisis),
    dataSource: numberOf(dataSource) ?? 0,
    belong: textOf(belong) as GlucoseRecord['belong'],
  }
}

export const readReadings = (answer: unknown): GlucoseRecord[] => rowsOf(answer).map(readReading)

/** Several lists. Which of them holds the readings depends on the endpoint. */
export const readReadingLists = (answer: unknown): GlucoseRecord[][] =>
  (Array.isArray(answer) ? answer : []).map(readReadings)

export function readReport(answer: unknown): GlucoseReportRow[] {
  return rowsOf(answer).map((row) => ({
    cdate: textOf(row.cdate),
    ...(Object.fromEntries(
      glucosePeriods.map(({ reportKey }) => [reportKey, rowsOf(row[reportKey]).map(readCell)]),
    ) as Record<GlucoseReportKey, GlucoseReportCell[]>),
  }))
}

const beyondRange: Readonly<Record<string, OutOfRange>> = { 高: 'HIGH', 低: 'LOW' }

/** A cell without a value is a reading outside the meter's range. Its mark tells whether it was above or below. */
const readCell = (cell: Row): GlucoseReportCell => ({
  ...cell,
  xtbh: numberOf(cell.xtbh) ?? 0,
  name: (Number(cell.name) === 0 && beyondRange[textOf(cell.type)]) || textOf(cell.name),
  type: textOf(cell.type) as GlucoseReportCell['type'],
  isCrisis: isYes(cell.isCrisis),
})

export function readStatistics(answer: unknown): GlucoseStatistics {
  const { Table1, Table2, Table3, Table4 } = rowIfAny(answer)
  /** Without readings there is no rate, though the server says 0. */
  const rateOf = (rate: unknown, row: Row) =>
    [row.正常血糖次数, row.低血糖次数, row.高血糖次数].every((times) => numberOf(times) === 0)
      ? undefined
      : numberOf(rate)
  const counts = (row: Row): GlucoseCounts => ({
    正常血糖次数: numberOf(row.正常血糖次数),
    低血糖次数: numberOf(row.低血糖次数),
    高血糖次数: numberOf(row.高血糖次数),
    正常血糖比例: rateOf(row.正常血糖比例, row),
  })
  return {
    Table1: rowsOf(Table1).map((row) => ({ ...counts(row), 低血糖比例: rateOf(row.低血糖比例, row) })),
    Table2: rowsOf(Table2).map(({ 本周正常血糖比例, 上周正常血糖比例 }) => ({
      本周正常血糖比例: numberOf(本周正常血糖比例),
      上周正常血糖比例: numberOf(上周正常血糖比例),
    })),
    Table3: rowsOf(Table3).map(counts),
    Table4: rowsOf(Table4).map(counts),
  }
}

export function readAverages(answer: unknown): GlucosePeriodAverage[] {
  return rowsOf(answer).map(({ Title, avgXtsz, HL }) => ({
    Title: textOf(Title) as GlucosePeriodAverage['Title'],
    avgXtsz: numberOf(avgXtsz),
    HL: textOf(HL),
  }))
}
