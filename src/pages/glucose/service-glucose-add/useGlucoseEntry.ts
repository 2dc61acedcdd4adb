import { computed, ref } from 'vue'
import { type GlucoseLevel, judgeTypedValue } from '@/api/glucoseRules'
import { useForm } from '@/components/common/form/useForm'
import { useNewReading, valueFault } from '@/components/pages/glucose/useNewReading'
import { useAction } from '@/mixin/useAction'
import { useMeterPhoto } from './useMeterPhoto'

/** A value, or what a meter shows outside its range. */
export type Segment = 'LOW' | 'VALUE' | 'HIGH'

export function useGlucoseEntry() {
  const segment = ref<Segment>('VALUE')
  /** mmol/L as typed. */
  const value = ref('')
  const photo = useMeterPhoto()
  const { timeFault, enter, ...details } = useNewReading()

  const mmolL = computed(() => Number(value.value) || 0)
  /** Undefined while nothing is typed. */
  const level = computed<GlucoseLevel | undefined>(() => {
    if (segment.value !== 'VALUE') return segment.value === 'LOW' ? 'low' : 'high'
    return mmolL.value ? judgeTypedValue(mmolL.value, details.period.value) : undefined
  })

  const { faults, check } = useForm({
    value: () => segment.value === 'VALUE' && valueFault(mmolL.value),
    time: timeFault,
    photo: () => !photo.address.value && '请上传血糖仪测量结果图片',
  })

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    const sugarImg = photo.address.value
    if (segment.value === 'VALUE') await enter({ sugar: String(mmolL.value), sugarImg })
    else await enter({ sugar: 'null', remark: segment.value, sugarImg })
  })

  return { segment, value, ...details, photo, level, faults, save, isSaving }
}
