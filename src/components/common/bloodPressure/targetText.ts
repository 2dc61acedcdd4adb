import type { BloodPressureTarget } from '@/api/bloodPressure'
import { unknown } from '@/common/numberFormat'

/** "110~130", in mmHg; nothing is guessed where no target is set. */
export function targetText(target: BloodPressureTarget | null | undefined, measure: 'high' | 'low'): string {
  const [from, to] = [target?.[`${measure}Min`], target?.[`${measure}Max`]]
  return from === undefined && to === undefined ? unknown : `${from ?? unknown}~${to ?? unknown}`
}
