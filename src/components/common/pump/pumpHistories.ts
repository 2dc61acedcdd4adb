import type { IconName } from '@/platform/icons/icons'

/** What a pump keeps records of, by the names under which their pages are opened. */
export const pumpHistories = {
  HISTORY_TYPE_DAY_TOTAL: { title: '日总量记录', icon: 'chart' },
  HISTORY_TYPE_BIG_DOSAGE: { title: '大剂量记录', icon: 'syringe' },
  HISTORY_TYPE_BASE_RATE: { title: '基础率记录', icon: 'pump' },
  HISTORY_TYPE_WARNING: { title: '报警记录', icon: 'alarm' },
} as const satisfies Record<string, { title: string; icon: IconName }>

export type PumpHistoryType = keyof typeof pumpHistories
export const pumpHistoryTypes = Object.keys(pumpHistories) as PumpHistoryType[]
