import type { BloodPressureTarget } from '@/api/bloodPressure'
import { unknown } from '@/common/numberFormat'

/** "110~130", in mmHg. */
export function targetText(target: BloodPressureTarget | null | undefined, measure: 'high' | 'low'): string {
  return `${target?.[`${measure}Min`] ?? unknown}~${target?.[`${measure}Max`] ?? unknown}`
}
