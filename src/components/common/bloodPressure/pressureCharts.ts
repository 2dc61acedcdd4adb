/*
 * Turns blood-pressure records and statistics into plain chart descriptions, which a chart
 * component can draw. Both curves come from one builder that makes a series for each measure and
 * has `withOthers` set apart the readings that are not the patient's own. Names, colours and signs
 * come from `pressureMeasures`, so that they agree between the charts. In curves and columns a
 * value of 0 counts as not measured.
 */
import type { BloodPressureRecord, BloodPressureStatistics } from '@/api/bloodPressure'
import { getTimeStamp } from '@/common/dateFormat'
import type { CategoryChart, Scale, ShareChart, TimeChart } from '@/components/common/chart/chart'
import { withOthers } from '@/components/common/readings/readings'
import { type PressureMeasure, pressureMeasures } from './measures'

/**
 * Both pressures share one axis, which works because they have the same unit.
 */
export const pressureCurve = (records: readonly BloodPressureRecord[]): TimeChart =>
  curve(records, ['high', 'low'], { unit: pressureMeasures.high.unit, min: 1, max: 280, step: 40 })

export const heartRateCurve = (records: readonly BloodPressureRecord[]): TimeChart =>
  curve(records, ['heartRate'], { unit: pressureMeasures.heartRate.unit, min: 1, max: 200, step: 40 })

/** The line joins all readings, however far apart: blood pressure is measured only once in a while. */
const curve = (records: readonly BloodPressureRecord[], measures: PressureMeasure[], scale: Scale): TimeChart => ({
  kind: 'time',
  scale,
  series: measures.flatMap((measure) => {
    const { shortName: name, color, shape: sign } = pressureMeasures[measure]
    // There is one reading for each record, in the same order, even if its value is null.
    // `isOfOther` relies on this when it looks up the record by the reading's index.
    const readings = records.map((record) => ({
      at: getTimeStamp(record.pressureTime),
      value: record[measure] || null,
    }))
    // A record without `selfPressure` counts as somebody else's, too.
    const isOfOther = (index: number) => !records[index]?.selfPressure
    return withOthers({ name, color, sign, gapHours: Infinity, readings }, isOfOther, { name: `非本人${name}`, color })
  }),
})

/** A ring for the number of readings. A hundred of them close it. */
export const totalRing = (total: number): ShareChart => ({
  kind: 'ring',
  slices: [
    { name: '测量次数', value: total, color: 'info' },
    { name: '其他', value: Math.max(0, 100 - total), color: 'rest' },
  ],
  centre: { title: String(total), subtitle: '测量次数' },
})

const verdicts = [
  { name: '正常', key: 'totalNormal', color: 'normal' },
  { name: '偏高', key: 'totalHigh', color: 'high' },
  { name: '偏低', key: 'totalLow', color: 'low' },
] as const

/**
 * For each of the server's verdicts the number of readings and their share in per cent. Without readings there is no
 * share.
 */
export function verdictShares(statistics: BloodPressureStatistics) {
  return verdicts.map(({ key, ...verdict }) => {
    const { total, [key]: count } = statistics
    // A count of 0 is a real share of 0, while a total of 0 or an unknown count gives undefined.
    // `toFixed` returns a text, hence the way back to a number: 2 of 3 become 66.67. As each share
    // is rounded by itself, three thirds add up to 99.99.
    const percent = total && count !== undefined ? Number(((count / total) * 100).toFixed(2)) : undefined
    return { ...verdict, count, percent }
  })
}

/**
 * Two columns side by side, the highest systolic and the lowest diastolic value. The axis is
 * hidden, so each column carries its number as a label, and the fixed range from 0 to 280 keeps
 * heights comparable between patients.
 */
export const extremesChart = ({ maxSbp, minDbp }: BloodPressureStatistics): CategoryChart => ({
  kind: 'category',
  categories: [''],
  scale: { hidden: true, unit: 'mmHg', min: 0, max: 280 },
  series: [
    {
      name: '最高值（收缩压）',
      shape: 'columns',
      color: pressureMeasures.high.color,
      values: [maxSbp || null],
      label: String,
    },
    {
      name: '最低值（舒张压）',
      shape: 'columns',
      color: pressureMeasures.low.color,
      values: [minDbp || null],
      label: String,
    },
  ],
})
