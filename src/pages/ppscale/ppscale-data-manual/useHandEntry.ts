import { ref } from 'vue'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { handEntry } from '@/api/bodyFatRules'
import { getCurrentDay } from '@/common/dateFormat'
import { post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import * as toast from '@/common/toast'
import { useBodyFatChanges } from '@/components/pages/ppscale/useBodyFatChanges'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'

/** A weight without the scale, for the logged-in user. */
export function useHandEntry() {
  const screen = useScreen()
  const changes = useBodyFatChanges()
  /** "yyyy-MM-dd hh:mm" */
  const selectedTime = ref(getCurrentDay('yyyy-MM-dd hh:mm'))
  /** Whole kg; 0 until one is chosen. */
  const selected_tz = ref(0)
  /** Near it the ruler opens; it counts only once the user has touched that. */
  const latestKg = useLoaded(async () => {
    const [latest] = await post(bodyFatEndpoints.getBodyFatData, { bbsid: getbbsUserId(), page: 1, size: 1 })
    return Number(latest?.ppWeightKg) || 0
  })

  const [save, isSaving] = useAction(async () => {
    if (!selected_tz.value) return toast.show('请选择体重')
    const entry = handEntry(selectedTime.value, selected_tz.value)
    await changes.save('保存中..', () => entry)
    screen.close()
  })

  return { selectedTime, selected_tz, latestKg, save, isSaving }
}
