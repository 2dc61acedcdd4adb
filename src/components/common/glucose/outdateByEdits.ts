import { onEvent } from '@/common/events'

/**
 * Marks statistics and the like as old when a reading is changed or deleted. They stay as they are, and tell their age.
 */
export function outdateByEdits(...shown: readonly { outdate(): void }[]): void {
  const outdate = () => shown.forEach((data) => data.outdate())
  onEvent(['updateGlucoseData', 'deleteGlucoseData'], outdate)
}
