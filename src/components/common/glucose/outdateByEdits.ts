import { onEvent } from '@/common/events'

/** What is made of the readings stays as it is when one of them is changed or deleted, and says of what time it is. */
export function outdateByEdits(...shown: readonly { outdate(): void }[]): void {
  const outdate = () => shown.forEach((data) => data.outdate())
  onEvent(['updateGlucoseData', 'deleteGlucoseData'], outdate)
}
