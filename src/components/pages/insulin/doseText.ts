import type { InsulinDrugorder } from '@/api/insulinPlan'
import { noValue } from '@/common/numberFormat'

/** A dose with its unit. It is never rounded, since half units count. */
export const doseText = ({ DosagePerUse, Unit }: InsulinDrugorder): string => `${DosagePerUse ?? noValue}${Unit ?? ''}`
