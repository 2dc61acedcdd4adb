import { ref, shallowRef } from 'vue'
import { measuredBody } from '@/api/bodyFatRules'
import { getCurrentDay } from '@/common/dateFormat'
import { onEvent } from '@/common/events'
import * as toast from '@/common/toast'
import { useBodyFatChanges } from '@/components/pages/ppscale/useBodyFatChanges'
import { useAction } from '@/mixin/useAction'
import { onBackPress, useScreen } from '@/platform/page'

/** Follows a measurement that the screen below has started. The user decides whether to save it. */
export function useMeasurement() {
  const screen = useScreen()
  const changes = useBodyFatChanges()
  const weightStr = ref('0')
  /** What was measured, with its time; undefined while the weight moves. */
  const body = shallowRef<{ time: string } & ReturnType<typeof measuredBody>>()

  /** Closes the screen below as well, which has nothing more to show. */
  const leave = (): void => screen.closeRoad(2)

  const [save, isSaving] = useAction(async () => {
    if (!body.value) return toast.show('正在测量中')
    await changes.save('保存中', body.value)
    leave()
  })

  onEvent('MEASUREBODYFAT_EVENT', ({ type, data }) => {
    if (type !== 'processData' && type !== 'lockData') return
    weightStr.value = data.weightStr
    body.value = type === 'lockData' ? { time: getCurrentDay('yyyy-MM-dd hh:mm:ss'), ...measuredBody(data) } : undefined
  })
  onBackPress(() => {
    leave()
    return true
  })

  return { weightStr, body, save, isSaving, leave }
}
