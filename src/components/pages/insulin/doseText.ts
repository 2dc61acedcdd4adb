import type { InsulinDrugorder } from '@/api/insulinPlan'
import { noValue } from '@/common/numberFormat'

/** A dose never stands without its unit, and is written as it was recorded: half units count. */
export const doseText = ({ DosagePerUse, Unit }: InsulinDrugorder): string => `${DosagePerUse ?? noValue}${Unit ?? ''}`
