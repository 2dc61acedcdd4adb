/*
 * Turns untyped server answers about blood pressure into typed values, converting field by field
 * with the shared helpers. Single readings, lists, statistics, targets and test plans each have
 * their own reader, and none of them keeps state.
 */
import { isRow, isSet, numberOf, rowIfAny, rowOf, rowsOf, textOf } from './answers'
import type {
  BloodPressureRecord,
  BloodPressureStatistics,
  BloodPressureTarget,
  BloodPressureTestPlan,
} from './bloodPressure'

/** A reading keeps all other fields that the server has sent, since they go back with an edit. */
export function readPressure(answer: unknown): BloodPressureRecord {
  const row = rowOf(answer)
  // The raw row is spread first so that the converted fields win: an id of '7' ends up as 7. A
  // null or missing selfPressure becomes true before isSet sees it.
  return {
    ...row,
    id: numberOf(row.id) ?? 0,
    pressureTime: textOf(row.pressureTime),
    high: numberOf(row.high),
    low: numberOf(row.low),
    heartRate: numberOf(row.heartRate),
    remark: textOf(row.remark),
    selfPressure: isSet(row.selfPressure ?? true),
    dataSource: numberOf(row.dataSource) ?? 0,
    dataSourceName: textOf(row.dataSourceName),
    healthStatus: textOf(row.healthStatus),
    healthLevel: textOf(row.healthLevel),
  }
}

export const readPressures = (answer: unknown): BloodPressureRecord[] => rowsOf(answer).map(readPressure)

export function readPressureStatistics(answer: unknown): BloodPressureStatistics {
  const row = rowIfAny(answer)
  return {
    total: numberOf(row.total),
    totalHigh: numberOf(row.totalHigh),
    totalLow: numberOf(row.totalLow),
    totalNormal: numberOf(row.totalNormal),
    avgSbp: numberOf(row.avgSbp),
    avgDbp: numberOf(row.avgDbp),
    maxSbp: numberOf(row.maxSbp),
    minDbp: numberOf(row.minDbp),
  }
}

/** null while no target is set. */
export function readTarget(answer: unknown): BloodPressureTarget | null {
  if (!isRow(answer)) return null
  return {
    highMin: numberOf(answer.highMin),
    highMax: numberOf(answer.highMax),
    lowMin: numberOf(answer.lowMin),
    lowMax: numberOf(answer.lowMax),
  }
}

/** An entry keeps all its other fields, since they go back when the plan is saved. */
export function readTestPlan(answer: unknown): { plans: BloodPressureTestPlan[] } {
  // An answer that is no row gives an empty list of plans, not null, unlike readTarget.
  const plans = isRow(answer) ? rowsOf(answer.plans) : []
  // NeedTest leaves as 1 or 0, not as a boolean, and an id that gives no number becomes 0.
  return {
    plans: plans.map(({ WeekId, WeekName, TimeRangeId, NeedTest, ...more }) => ({
      ...more,
      WeekId: numberOf(WeekId) ?? 0,
      WeekName: textOf(WeekName),
      TimeRangeId: numberOf(TimeRangeId) ?? 0,
      NeedTest: isSet(NeedTest) ? 1 : 0,
    })),
  }
}
