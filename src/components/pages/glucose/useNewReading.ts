import { computed, reactive, ref } from 'vue'
import type { GlucoseEntry, GlucosePeriod } from '@/api/glucose'
import { highestEntry, noRemark } from '@/api/glucoseRules'
import { glucoseTimeSlotEndpoints, periodAt } from '@/api/glucoseTimeSlots'
import { compareDate } from '@/common/dateFormat'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import * as toast from '@/common/toast'
import { typedFault } from '@/common/typedNumber'
import { hourMs, useDraft } from '@/mixin/useDraft'
import { useLoaded } from '@/mixin/useLoaded'
import { useScreen } from '@/platform/page'
import { pause } from '@/platform/pause'
import { useReadingChanges } from './useReadingChanges'

const closeAfterMs = 300

/**
 * The fields of every new reading besides its value, and the way to save it. Call it in setup with the refs of the
 * form's own fields. They are kept with the draft, since a phone may end the app while the camera is open.
 */
export function useNewReading(fields: object) {
  const time = ref('')
  const slots = useLoaded(() => getNew(glucoseTimeSlotEndpoints.getSugarTimeSlot))
  const chosenPeriod = ref<GlucosePeriod>()
  /** The period in which the reading's time falls, until the user chooses another. */
  const period = computed({
    get: () => chosenPeriod.value ?? periodAt(time.value || new Date(), slots.data),
    set: (chosen) => (chosenPeriod.value = chosen),
  })
  const factors = ref('')
  const remark = ref('')
  const draft = useDraft('new reading', reactive({ ...fields, time, chosenPeriod, factors, remark }), {
    keptForMs: hourMs,
  })
  const changes = useReadingChanges(draft)
  void changes.lookBack()
  const screen = useScreen()

  const timeFault = () => (time.value ? compareDate(time.value) > 0 && '血糖时间不能超过当前时间' : '请选择血糖时间')

  /** Saves the reading and closes the screen. */
  async function enter(value: Pick<GlucoseEntry, 'sugar'> & Partial<GlucoseEntry>): Promise<void> {
    await loading.show(
      '保存中',
      changes.enter({
        sugarTime: time.value,
        sugarTimeRange: period.value,
        influenceFactor: factors.value,
        remark: remark.value || noRemark,
        ...value,
      }),
    )
    draft.discard()
    toast.show('保存成功')
    events.emit('GLUCOSE_ADD_SUCCESS', {})
    await pause(closeAfterMs)
    screen.close()
  }

  return { time, period, factors, remark, draft, timeFault, enter }
}

/** The fault of a typed value. "5." is one: the user may have meant to type another digit. */
export const valueFault = (typed: string) =>
  (!Number(typed) || typedFault(typed, { least: 0, most: highestEntry, decimals: Infinity })) && '请输入正确血糖值'
