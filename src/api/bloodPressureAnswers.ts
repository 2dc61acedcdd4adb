import { isRow, numberOf, rowsOf, textOf } from './answers'
import type {
  BloodPressureRecord,
  BloodPressureStatistics,
  BloodPressureTarget,
  BloodPressureTestPlan,
} from './bloodPressure'

/** A reading keeps what else the server has sent: it goes back with an edit. */
export function readPressure(answer: unknown): BloodPressureRecord {
  if (!isRow(answer)) throw new Error('The server has sent no reading')
  return {
    ...(answer as unknown as BloodPressureRecord),
    pressureTime: textOf(answer.pressureTime),
    high: numberOf(answer.high),
    low: numberOf(answer.low),
    heartRate: numberOf(answer.heartRate),
    remark: textOf(answer.remark),
    selfPressure: answer.selfPressure !== false && numberOf(answer.selfPressure) !== 0,
    dataSource: numberOf(answer.dataSource) ?? 0,
    dataSourceName: textOf(answer.dataSourceName),
    healthStatus: textOf(answer.healthStatus),
    healthLevel: textOf(answer.healthLevel),
  }
}

export const readPressures = (answer: unknown): BloodPressureRecord[] => rowsOf(answer).map(readPressure)

export function readPressureStatistics(answer: unknown): BloodPressureStatistics {
  if (!isRow(answer)) throw new Error('The server has sent no statistics')
  return {
    total: numberOf(answer.total),
    totalHigh: numberOf(answer.totalHigh),
    totalLow: numberOf(answer.totalLow),
    totalNormal: numberOf(answer.totalNormal),
    avgSbp: numberOf(answer.avgSbp),
    avgDbp: numberOf(answer.avgDbp),
    maxSbp: numberOf(answer.maxSbp),
    minDbp: numberOf(answer.minDbp),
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

/** Whatever else an entry carries goes back with it when the plan is saved. */
export function readTestPlan(answer: unknown): { plans: BloodPressureTestPlan[] } {
  const plans = isRow(answer) ? rowsOf(answer.plans) : []
  return {
    plans: plans.map(({ WeekId, WeekName, TimeRangeId, NeedTest, ...more }) => ({
      ...more,
      WeekId: numberOf(WeekId) ?? 0,
      WeekName: textOf(WeekName),
      TimeRangeId: numberOf(TimeRangeId) ?? 0,
      NeedTest: NeedTest === true ? 1 : (numberOf(NeedTest) ?? 0),
    })),
  }
}
