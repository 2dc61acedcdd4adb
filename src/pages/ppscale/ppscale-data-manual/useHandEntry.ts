import { reactive, ref } from 'vue'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { handEntry } from '@/api/bodyFatRules'
import { getCurrentDay } from '@/common/dateFormat'
import { post } from '@/common/request'
import { getbbsUserId } from '@/common/storage'
import { useForm } from '@/components/common/form/useForm'
import { useBodyFatChanges } from '@/components/pages/ppscale/useBodyFatChanges'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useLoaded } from '@/mixin/useLoaded'
import { useTicks } from '@/mixin/useTicks'
import { useScreen } from '@/platform/page'

/** A weight that the logged-in user enters by hand. */
export function useHandEntry() {
  const screen = useScreen()
  /** "yyyy-MM-dd hh:mm" */
  const now = ref(getCurrentDay('yyyy-MM-dd hh:mm'))
  const selectedTime = ref(now.value)
  /** kg as typed or chosen on the ruler. */
  const selected_tz = ref<string | number>('')
  const draft = useDraft('weight', reactive({ selectedTime, selected_tz }), {
    moment: 'selectedTime',
    now: () => now.value,
  })
  useTicks(() => (now.value = getCurrentDay('yyyy-MM-dd hh:mm')), 5_000)
  const changes = useBodyFatChanges(draft)
  /** Where the ruler opens. It is not taken as the entry before the user has touched the ruler. */
  const latestKg = useLoaded(async () => {
    const [latest] = await post(bodyFatEndpoints.getBodyFatData, { bbsid: getbbsUserId(), page: 1, size: 1 })
    return Number(latest?.ppWeightKg) || 0
  })

  const { faults, check } = useForm({ weight: () => !Number(selected_tz.value) && '请选择体重' })

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    await changes.save('保存中..', handEntry(`${selectedTime.value}:00`, Number(selected_tz.value)))
    draft.discard()
    screen.close()
  })

  return { selectedTime, selected_tz, draft, latestKg, faults, save, isSaving }
}
