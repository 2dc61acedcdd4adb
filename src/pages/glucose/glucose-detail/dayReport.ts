import { glucoseEndpoints, type GlucoseReportRow } from '@/api/glucose'
import { reportOf } from '@/api/glucoseReport'
import { hasOwnDays, measuredTime } from '@/api/measures'
import { formatToDay, getDayBeforeDay, toServerTime } from '@/common/dateFormat'
import type { UserId } from '@/common/ids'
import { post } from '@/common/request'
import type { Page, PageAnswer } from '@/components/common/list/usePagedRows'

/** More than anybody measures in a week. */
const readingsAtOnce = 100

/**
 * Gives a patient's readings by day, page by page. The server's report goes by China's days; abroad it is made of the readings
 * themselves, so that each stands under the same day as in the list.
 */
export function dayReport(UserID: UserId): (page: Page) => Promise<PageAnswer<GlucoseReportRow>> {
  const everything = { UserID, pageIndex: 1, startDate: '', endDate: '', timePeriod: '' } as const
  /** Up to when the readings of each page go, by the servers' clock. */
  const ends = ['']

  async function ofOwnDays({ num, size }: Page): Promise<PageAnswer<GlucoseReportRow>> {
    const query = { ...everything, pageSize: readingsAtOnce, endDate: ends[num - 1] ?? '' }
    const readings = await post(glucoseEndpoints.BloodsugarList, query)
    const days = reportOf(readings, ({ xtsjm }) => formatToDay(measuredTime(xtsjm)))
    // The last day may have begun with readings that did not fit in; odd ones are dropped on their way here.
    const isWhole = readings.length < readingsAtOnce / 2 || days.length === 1
    const rows = (isWhole ? days : days.slice(0, -1)).slice(0, size)
    const [last] = rows.slice(-1)
    if (last) ends[num] = toServerTime(`${getDayBeforeDay(last.cdate, 2)} 23:59:59`)
    return { rows, more: rows.length < days.length }
  }

  return (page) =>
    hasOwnDays()
      ? ofOwnDays(page)
      : post(glucoseEndpoints.BloodSugarDataReport, { ...everything, pageIndex: page.num, pageSize: page.size })
}
