import { ref } from 'vue'
import { bodyFatEndpoints, type DailyWeightPoint, type WeightDays } from '@/api/bodyFat'
import { getCurrentDay, getCurrentServerDay, getDayBeforeDay } from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { getNew } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'

export interface WeightLine extends WeightDays {
  points: DailyWeightPoint[]
}

/** Weight and body fat by day, at first of the last week. */
export function useWeightCurve(patient: BbsuserId | undefined) {
  const today = (patient === undefined ? getCurrentDay : getCurrentServerDay)('yyyy-MM-dd')
  const days = ref<WeightDays>({ start: getDayBeforeDay(today, 8), end: today })
  const line = useLoaded(
    async (): Promise<WeightLine> => {
      const asked = days.value
      const points = await (patient === undefined
        ? getNew(bodyFatEndpoints.getEveryDayLatestWeightLine, asked)
        : getNew(bodyFatEndpoints.getEveryDayLatestWeightLineDoctor, { ...asked, patbbs: patient }))
      return { ...asked, points }
    },
    { isEmpty: ({ points }) => !points.length, renewed: true },
  )
  if (patient === undefined) onEvent(['SAVE_PPSCALE_DATA_SUCCESS', 'DELETE_PPSCALE_DATA_SUCCESS'], line.reload)
  return { days, line }
}
