import { shipped } from '@/common/assetsConfig'

/** The histories of a pump, by the names with which their pages are opened. */
export const pumpHistories = {
  HISTORY_TYPE_DAY_TOTAL: { title: '日总量记录', picture: shipped('/vexapump/day_total.png') },
  HISTORY_TYPE_BIG_DOSAGE: { title: '大剂量记录', picture: shipped('/vexapump/big_dosage.png') },
  HISTORY_TYPE_BASE_RATE: { title: '基础率记录', picture: shipped('/vexapump/base_rate.png') },
  HISTORY_TYPE_WARNING: { title: '报警记录', picture: shipped('/vexapump/warning.png') },
} as const satisfies Record<string, { title: string; picture: string }>

export type PumpHistoryType = keyof typeof pumpHistories
export const pumpHistoryTypes = Object.keys(pumpHistories) as PumpHistoryType[]
