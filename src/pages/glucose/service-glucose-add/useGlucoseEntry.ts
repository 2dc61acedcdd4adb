import { computed, ref } from 'vue'
import type { GlucoseEntry, GlucosePeriod } from '@/api/glucose'
import { type GlucoseLevel, highestEntry, judgeTypedValue, noRemark } from '@/api/glucoseRules'
import { compareDate } from '@/common/dateFormat'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useReadingChanges } from '@/components/pages/glucose/useReadingChanges'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'
import { useMeterPhoto } from './useMeterPhoto'

/** A value, or what a meter shows outside its range. */
export type Segment = 'LOW' | 'VALUE' | 'HIGH'

const closeAfterMs = 300

export function useGlucoseEntry() {
  const segment = ref<Segment>('VALUE')
  /** mmol/L as typed. */
  const value = ref('')
  const time = ref('')
  const period = ref<GlucosePeriod>('早餐前')
  const factors = ref('')
  const remark = ref('')
  const photo = useMeterPhoto()
  const changes = useReadingChanges()
  const screen = useScreen()

  const mmolL = computed(() => Number(value.value) || 0)
  /** Undefined while nothing is typed. */
  const level = computed<GlucoseLevel | undefined>(() => {
    if (segment.value !== 'VALUE') return segment.value === 'LOW' ? 'low' : 'high'
    return mmolL.value ? judgeTypedValue(mmolL.value, period.value) : undefined
  })

  const { faults, check } = useForm({
    value: () => segment.value === 'VALUE' && !(mmolL.value > 0 && mmolL.value <= highestEntry) && '请输入正确血糖值',
    time: () => (time.value ? compareDate(time.value) > 0 && '血糖时间不能超过当前时间' : '请选择血糖时间'),
    photo: () => !photo.address.value && '请上传血糖仪测量结果图片',
  })

  function entry(): GlucoseEntry {
    const isValue = segment.value === 'VALUE'
    return {
      sugar: isValue ? String(mmolL.value) : 'null',
      sugarTime: time.value,
      sugarTimeRange: period.value,
      influenceFactor: factors.value,
      remark: isValue ? remark.value || noRemark : segment.value,
      sugarImg: photo.address.value,
    }
  }

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    loading.show('保存中')
    await changes.enter(entry()).finally(loading.hide)
    toast.show('保存成功')
    events.emit('GLUCOSE_ADD_SUCCESS', {})
    await new Promise((resolve) => setTimeout(resolve, closeAfterMs))
    screen.close()
  })

  return { segment, value, time, period, factors, remark, photo, level, faults, save, isSaving }
}
