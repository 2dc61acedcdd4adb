import { glucoseText, type GlucoseLevel, manualEntry, type OutOfRange } from '@/api/glucoseRules'
import type { SummaryReading } from '@/api/patientGroup'

/** How the patient lists write a meter's LO and HI. */
const outOfRangeValues: Readonly<Record<string, OutOfRange>> = { '-999': 'LOW', 999: 'HIGH' }
const levels: Readonly<Record<string, GlucoseLevel>> = { 高: 'high', 达标: 'normal', 低: 'low' }

/** The readings as the card shows them. Without the latest one there are none to show. */
export function shownReadings(readings: readonly SummaryReading[] | null) {
  if (!readings?.some(({ Num }) => Number(Num) === 1)) return []
  return readings.map(({ SugarValue, SugarMark, dataSource, SugarTime }) => ({
    value: outOfRangeValues[SugarValue] ?? glucoseText(SugarValue),
    level: levels[SugarMark],
    isManual: Number(dataSource) === manualEntry,
    time: SugarTime,
  }))
}
