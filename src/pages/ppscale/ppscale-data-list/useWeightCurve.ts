import { ref } from 'vue'
import { bodyFatEndpoints, type BodyFatRecord, type DailyWeightPoint, type WeightDays } from '@/api/bodyFat'
import { hasOwnDays, measuredTime } from '@/api/measures'
import {
  formatToDay,
  getCurrentDay,
  getCurrentServerDay,
  getDayBeforeDay,
  getServerTimeStamp,
  getTimeStamp,
} from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { getNew, post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { findInPages } from '@/mixin/findInPages'
import { useLoaded } from '@/mixin/useLoaded'

export interface WeightLine extends WeightDays {
  points: DailyWeightPoint[]
}

/** The weight and body fat of some days, a week back at first; other days count when they are asked for. */
export function useWeightCurve(patient: BbsuserId | undefined) {
  const today = (patient === undefined ? getCurrentDay : getCurrentServerDay)('yyyy-MM-dd')
  const days = ref<WeightDays>({ start: getDayBeforeDay(today, 8), end: today })
  const line = useLoaded(
    async (): Promise<WeightLine> => {
      const asked = days.value
      const points = await (patient === undefined
        ? ownLine(asked)
        : getNew(bodyFatEndpoints.getEveryDayLatestWeightLineDoctor, { ...asked, patbbs: patient }))
      return { ...asked, points }
    },
    { isEmpty: ({ points }) => !points.length, renewed: true },
  )
  if (patient === undefined) onEvent(['SAVE_PPSCALE_DATA_SUCCESS', 'DELETE_PPSCALE_DATA_SUCCESS'], line.reload)
  return { days, line }
}

/**
 * The server's line goes by China's days. Abroad it is made of the weighings themselves, so that each stands on the same day as
 * in the list.
 */
async function ownLine(days: WeightDays): Promise<DailyWeightPoint[]> {
  if (!hasOwnDays(true)) return getNew(bodyFatEndpoints.getEveryDayLatestWeightLine, days)
  const latest = new Map<string, BodyFatRecord>()
  async function load(page: number): Promise<BodyFatRecord[]> {
    const records = await post(bodyFatEndpoints.getBodyFatData, { bbsid: getbbsUserId(), page, size: 50 })
    for (const record of records) {
      const day = formatToDay(measuredTime(record.time, true))
      if (day >= days.start && day <= days.end && !latest.has(day)) latest.set(day, record)
    }
    return records
  }
  const start = getTimeStamp(days.start)
  await findInPages(load, { isIt: ({ time }) => getServerTimeStamp(time) < start, idOf: ({ id }) => id })
  return [...latest].reverse().map(([syncdate, { ppWeightKg, ppBodyfatPercentage }]) => ({
    syncdate,
    weight_kg: Number(ppWeightKg) || undefined,
    percentage: Number(ppBodyfatPercentage) || undefined,
  }))
}
