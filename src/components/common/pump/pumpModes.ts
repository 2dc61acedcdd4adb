import type { PumpMode } from '@/api/vexaPump'

/** The two basal programmes of every pump, as they are chosen. */
export const pumpModes: readonly { value: PumpMode; text: string }[] = [
  { value: 1, text: '模式 1' },
  { value: 2, text: '模式 2' },
]
