import { type GlucoseEntry, glucoseEndpoints } from '@/api/glucose'
import { manualEntry, valueText } from '@/api/glucoseRules'
import { formatToDay, getTimeStamp } from '@/common/dateFormat'
import { post, postNew } from '@/common/request'
import { getUserId } from '@/common/storage'

/**
 * Saves what one page has entered. When no answer came, the server may have taken the entry all the same:
 * `isUnsure` says so, and the next try looks before it sends again.
 */
export function createEntrySaver() {
  const saver = {
    isUnsure: false,
    async save(entry: GlucoseEntry): Promise<void> {
      if (!saver.isUnsure || !(await isStored(entry))) await send(entry)
      saver.isUnsure = false
    },
  }

  async function send(entry: GlucoseEntry): Promise<void> {
    try {
      await postNew(glucoseEndpoints.InputSugarData, entry)
    } catch (failure) {
      const isRefused = typeof failure === 'object'
      if (!isRefused) saver.isUnsure = true
      throw failure
    }
  }

  return saver
}

async function isStored({ sugar, sugarTime, sugarTimeRange, remark }: GlucoseEntry): Promise<boolean> {
  const day = formatToDay(sugarTime)
  const readings = await post(
    glucoseEndpoints.BloodsugarList,
    {
      UserID: getUserId(),
      pageIndex: 1,
      pageSize: 100,
      startDate: `${day} 00:00:00`,
      endDate: `${day} 23:59:59`,
      timePeriod: sugarTimeRange,
      healthState: '',
    },
    { hideLoading: false },
  )
  const value = sugar === 'null' ? remark : String(sugar)
  // Some servers say null for an empty list.
  return !!readings?.some(
    (reading) =>
      reading.dataSource === manualEntry
      && valueText(reading) === value
      && getTimeStamp(reading.xtsjm) === getTimeStamp(sugarTime),
  )
}
