import { type PumpRecord, vexaPumpEndpoints } from '@/api/vexaPump'
import { readAlarm, readBolus, readDayDose } from '@/api/vexaPumpReplies'
import { Command } from '@/common/pumpFrames'

/** How each kind of the pump's records is read, kept and sent. */
export const historyKinds = {
  HISTORY_TYPE_DAY_TOTAL: {
    command: Command.PUMP_DAY_ALL_DOSAGE_RECORD,
    readRecord: readDayDose,
    loadingText: '同步日总量',
    table: 'day_total_record',
    updateTimeKey: 'VEXAPUMP_HISTORY_TYPE_DAY_TOTAL_UPDATE_TIME',
    endpoint: vexaPumpEndpoints.syncDailyamountData,
  },
  HISTORY_TYPE_BIG_DOSAGE: {
    command: Command.PUMP_DAY_BIG_DOSAGE_RECORD,
    readRecord: readBolus,
    loadingText: '同步大剂量',
    table: 'big_dosage_record',
    updateTimeKey: 'VEXAPUMP_HISTORY_TYPE_BIG_DOSAGE_UPDATE_TIME',
    endpoint: vexaPumpEndpoints.syncLargedoseData,
  },
  HISTORY_TYPE_BASE_RATE: {
    command: Command.PUMP_DAY_BASE_DOSAGE_RECORD,
    readRecord: readDayDose,
    loadingText: '同步基础率',
    table: 'base_rate_record',
    updateTimeKey: 'VEXAPUMP_HISTORY_TYPE_BASE_RATE_UPDATE_TIME',
    endpoint: vexaPumpEndpoints.syncBasicrateData,
  },
  HISTORY_TYPE_WARNING: {
    command: Command.PUMP_DAY_WARNING_RECORD,
    readRecord: readAlarm,
    loadingText: '同步报警数据',
    table: 'warning_record',
    updateTimeKey: 'VEXAPUMP_HISTORY_TYPE_WARNING_UPDATE_TIME',
    endpoint: vexaPumpEndpoints.syncWarningData,
  },
} as const

/** Newest first; records of the same time stay in their order. */
export const timeSortDesc = (records: readonly PumpRecord[]): PumpRecord[] =>
  [...records].sort((one, other) => (one.time < other.time ? 1 : one.time > other.time ? -1 : 0))

/** Keeps only the first of several items that have the same values in these fields. */
export function removeArrDuplicate<Item extends object>(items: readonly Item[], ...keys: (keyof Item)[]): Item[] {
  const known = new Set<string>()
  return items.filter((item) => {
    const values = JSON.stringify(keys.map((key) => item[key]))
    return !known.has(values) && known.add(values)
  })
}
