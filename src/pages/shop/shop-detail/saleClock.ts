import { getServerTimeStamp } from '@/common/dateFormat'
import { wholeSeconds } from '@/components/pages/shop/remainingTime'

interface SaleMoment {
  phase: 'before' | 'running' | 'finished'
  /** Until the sale begins or ends. */
  leftMs: number
}

/** Where a flash sale stands. What has no readable end is never over, and what has no readable start never begins. */
export function saleMoment(
  { StartDate, EndDate }: { StartDate: string; EndDate: string },
  now = Date.now(),
): SaleMoment {
  const untilStart = wholeSeconds(getServerTimeStamp(StartDate)) - now
  if (!(untilStart <= 0)) return { phase: 'before', leftMs: untilStart || 0 }
  const untilEnd = wholeSeconds(getServerTimeStamp(EndDate)) - now
  return untilEnd <= 0 ? { phase: 'finished', leftMs: 0 } : { phase: 'running', leftMs: untilEnd || 0 }
}
