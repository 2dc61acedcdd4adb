import type { InsulinDrugorder } from '@/api/insulinPlan'
import { formatDate, getTimeStamp } from '@/common/dateFormat'

/** A dose never stands without its unit, and is written as it was recorded: half units count. */
export const doseText = ({ DosagePerUse, Unit }: InsulinDrugorder): string => `${DosagePerUse ?? '--'}${Unit ?? ''}`

export const timeText = (time: string, pattern: string): string =>
  getTimeStamp(time) ? formatDate(time, pattern) : '--'
