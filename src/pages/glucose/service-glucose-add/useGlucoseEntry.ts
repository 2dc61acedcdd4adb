/*
 * Holds the state of the form for a reading entered by hand and derives its level, its words and
 * its faults. The refs for segment, value and photos are shared with `useNewReading`, which adds
 * time, period and the saving itself. `save` checks the form first and then enters either the
 * number or the segment's name.
 */
import { computed, ref } from 'vue'
import { glucoseEndpoints } from '@/api/glucose'
import { type GlucoseLevel, judgeTypedValue, levelNames, passedLimit } from '@/api/glucoseRules'
import { postNew } from '@/common/request'
import { useForm } from '@/components/common/form/useForm'
import { smallDataUrl, usePictureUploads } from '@/components/common/form/usePictureUploads'
import { useNewReading, valueFault } from '@/components/pages/glucose/useNewReading'
import { useAction } from '@/mixin/useAction'

/** A value, or what a meter shows outside its range. */
export type Segment = 'LOW' | 'VALUE' | 'HIGH'

export function useGlucoseEntry() {
  const segment = ref<Segment>('VALUE')
  /** mmol/L as typed. */
  const value = ref('')
  /** The address of one photo of the meter's display, once that is on the server. */
  const photos = ref<readonly string[]>([])
  const { timeFault, enter, ...details } = useNewReading({ segment, value, photos })

  const pictures = usePictureUploads(
    photos,
    async (file) => postNew(glucoseEndpoints.uplaodSugarImg, { code: await smallDataUrl(file) }),
    {
      most: 1,
    },
  )

  // Empty text and text that is no number both become 0, which the computed values below treat as
  // nothing typed: '1.2.3' gives NaN and so 0.
  const mmolL = computed(() => Number(value.value) || 0)
  /** Undefined while nothing is typed. */
  const level = computed<GlucoseLevel | undefined>(() => {
    if (segment.value !== 'VALUE') return segment.value === 'LOW' ? 'low' : 'high'
    return mmolL.value ? judgeTypedValue(mmolL.value, details.period.value) : undefined
  })

  const words = computed(() => {
    if (segment.value !== 'VALUE') return level.value && levelNames[level.value]
    return mmolL.value ? passedLimit(mmolL.value, details.period.value) : ''
  })

  const { faults, check } = useForm({
    value: () => segment.value === 'VALUE' && valueFault(value.value),
    time: timeFault,
    photo: () => pictures.fault('请上传血糖仪测量结果图片'),
  })

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    const [sugarImg] = photos.value
    // Sends the parsed number, not the typed text, so '5.0' goes out as '5'. Outside the range
    // `sugar` is the text 'null' and the remark carries LOW or HIGH.
    if (segment.value === 'VALUE') await enter({ sugar: String(mmolL.value), sugarImg })
    else await enter({ sugar: 'null', remark: segment.value, sugarImg })
  })

  return { segment, value, ...details, pictures, level, words, faults, save, isSaving }
}
