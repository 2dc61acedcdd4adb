/*
 * Converts server answers about the bound scale and its weighings into typed values. Lists and
 * single weighings share one conversion, while daily weights treat zero as not measured.
 */
import type { ScaleBinding } from '@/nativeplugins/ppScalePlugin'
import { isRow, numberOf, type Row, rowsOf, textOf } from './answers'
import type { BodyFatRecord, DailyWeightPoint } from './bodyFat'
import { bodyFields } from './bodyFields'

export function readBinding(answer: unknown): ScaleBinding | null {
  // A row without a bleAddress counts as no binding at all.
  if (!isRow(answer) || !textOf(answer.bleAddress)) return null
  return { bleAddress: textOf(answer.bleAddress), bleName: textOf(answer.bleName), bleType: textOf(answer.bleType) }
}

export const readBodyFatRecords = (answer: unknown): BodyFatRecord[] => rowsOf(answer).map(toRecord)

/**
 * Stricter than the list: without a numeric id the answer is null, where a list entry would get id
 * 0.
 */
export const readBodyFatRecord = (answer: unknown): BodyFatRecord | null =>
  isRow(answer) && numberOf(answer.id) !== undefined ? toRecord(answer) : null

/**
 * Takes only the named fields, so others are dropped. The cast is needed because
 * Object.fromEntries loses the key names.
 */
const toRecord = (row: Row) =>
  ({
    ...Object.fromEntries(bodyFields.map((field) => [field, textOf(row[field])])),
    id: numberOf(row.id) ?? 0,
    time: textOf(row.time),
    datasource: textOf(row.datasource),
    datasourcename: textOf(row.datasourcename),
    ppAge: textOf(row.ppAge),
  }) as BodyFatRecord

/** Nobody has a weight or a body fat of 0: it stands for what was not measured. */
const measured = (value: unknown): number | undefined => numberOf(value) || undefined

export const readDailyWeights = (answer: unknown): DailyWeightPoint[] =>
  rowsOf(answer).map(({ syncdate, weight_kg, percentage }) => ({
    syncdate: textOf(syncdate),
    weight_kg: measured(weight_kg),
    percentage: measured(percentage),
  }))
