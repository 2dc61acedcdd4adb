import type { BloodPressureTarget } from '@/api/bloodPressure'
import { noValue } from '@/common/numberFormat'

/** Such as "110~130", in mmHg. If no target is set, some servers send 0 to 0. */
export function targetText(target: BloodPressureTarget | null | undefined, measure: 'high' | 'low'): string {
  const [from, to] = [target?.[`${measure}Min`], target?.[`${measure}Max`]]
  return !from && !to ? noValue : `${from ?? noValue}~${to ?? noValue}`
}
