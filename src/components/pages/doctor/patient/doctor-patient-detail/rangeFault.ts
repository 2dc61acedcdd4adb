import type { BloodPressureTarget } from '@/api/bloodPressure'
import { pressuresFault } from '@/api/bodyLimits'

type Bound = number | string | undefined

/** What the user must mend in the ranges before they are saved. A box that was cleared holds an empty text. */
export function rangeFault(...ranges: readonly (readonly [from: Bound, to: Bound])[]) {
  if (ranges.flat().some((bound) => (bound ?? '') === '')) return '请填写最低值和最高值'
  if (ranges.some(([from, to]) => Number(from) >= Number(to))) return '最低值应小于最高值'
}

/** The same for blood pressures. Also, each systolic bound has to be higher than the diastolic one. */
export const pressureTargetFault = ({ highMin, highMax, lowMin, lowMax }: BloodPressureTarget) =>
  rangeFault([highMin, highMax], [lowMin, lowMax])
  ?? pressuresFault([highMin, lowMin])
  ?? pressuresFault([highMax, lowMax])
