/*
 * Replaces a weekly rate of 0 by undefined when no readings were found for that week, and passes
 * other rates on as they are. Both weeks are looked up at the same time, with one request at most
 * for each.
 */
import { glucoseEndpoints, type GlucoseStatistics } from '@/api/glucose'
import { getCurrentServerDay, getDayBeforeDay, getThisWeekStartAndEnd } from '@/common/dateFormat'
import type { UserId } from '@/common/ids'
import { post } from '@/common/request'

/**
 * For a week without readings the server sends 0 % too. So the week's readings are loaded to tell whether there are
 * any.
 */
export async function withKnownWeeks(statistics: GlucoseStatistics, UserID: UserId): Promise<GlucoseStatistics> {
  const [rates] = statistics.Table2
  if (!rates) return statistics
  const { startWeekDay, endWeekDay } = getThisWeekStartAndEnd(getCurrentServerDay('yyyy-MM-dd'))

  async function known(rate: number | undefined, weeksAgo: number): Promise<number | undefined> {
    if (rate !== 0) return rate
    // For `weeksAgo` 0 the shift is 1, for `weeksAgo` 1 it is 8, so the second span lies seven
    // days before the first.
    const startDate = `${getDayBeforeDay(startWeekDay, 7 * weeksAgo + 1)} 00:00:00`
    const endDate = `${getDayBeforeDay(endWeekDay, 7 * weeksAgo + 1)} 23:59:59`
    const query = { UserID, pageIndex: 1, pageSize: 1, startDate, endDate, timePeriod: '' } as const
    // A single row proves that the week has readings. A failed request counts as none, so the rate
    // becomes undefined.
    const readings = await post(glucoseEndpoints.BloodsugarList, query, { quiet: true }).catch(() => [])
    return readings.length ? rate : undefined
  }

  const [本周正常血糖比例, 上周正常血糖比例] = await Promise.all([
    known(rates.本周正常血糖比例, 0),
    known(rates.上周正常血糖比例, 1),
  ])
  return { ...statistics, Table2: [{ 本周正常血糖比例, 上周正常血糖比例 }] }
}
