import { formatDate, formatToDay } from '@/common/dateFormat'
import { numberOf } from './answers'
import type { PumpBaseRateProfile, PumpHistoryRecord } from './vexaPump'

const bolusModes: Readonly<Record<number, string>> = { 1: '常规', 2: '方波', 3: '双波' }
const batteryFault = '电池错误'
const alarms: Readonly<Record<number, string>> = {
  1: '阻塞',
  2: '电尽',
  3: '药尽',
  4: '错误',
  5: batteryFault,
  6: batteryFault,
  7: batteryFault,
  8: batteryFault,
}

/** Codes come as "01" or 1. */
const nameOf = (names: Readonly<Record<number, string>>, code: string | number): string => names[Number(code)] ?? '未知'

export const getModeName = (mode: string | number): string => nameOf(bolusModes, mode)
export const getWarningStateName = (state: string | number): string => nameOf(alarms, state)

/** The basal rates of a day by the hour, null for one that is not known: a server need not name every hour. */
export const hourlyRates = (rates: PumpBaseRateProfile['data']): (number | null)[] =>
  Array.from({ length: 24 }, (_, hour) => numberOf(rates.find(({ time }) => parseInt(time) === hour)?.rate) ?? null)

/** A bolus in an hour's column of the day. */
export interface BolusPoint {
  hour: number
  /** U */
  dose: number
  /** "hh:mm" */
  time: string
}

/** The boluses of a day ("yyyy-MM-dd") by the hours of the basal rates. */
export function filterLargeDoseData(
  records: readonly Pick<PumpHistoryRecord, 'time' | 'dosage'>[],
  day: string,
): BolusPoint[] {
  return records
    .filter(({ time }) => formatToDay(time) === formatToDay(day))
    .flatMap(({ time, dosage }) => {
      const [dose, clock] = [numberOf(dosage), formatDate(time, 'hh:mm')]
      return dose === undefined ? [] : [{ hour: Number(clock.slice(0, 2)), dose, time: clock }]
    })
    .sort((one, other) => one.hour - other.hour)
}
