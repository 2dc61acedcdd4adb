import { shallowRef } from 'vue'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { useLoaded } from '@/mixin/useLoaded'

/** For the requests of a card: the screen that has started it hides the indicator once all cards have finished. */
export const loadingOption = { hideLoading: false } as const

/** On the ward tab the phone number comes with the patient, empty while the profile is not there. */
export type DetailPatient = TransferPatientInfo & { mobile?: string }

/**
 * A card on a patient's page. It loads what it shows of the patient with whom its screen starts it:
 *
 *     const emit = defineEmits<{ finish: [isLoaded: boolean] }>()
 *     const { card, patient, start } = doctorPatientDetailMixin(emit, ({ UserId }) => post(…, { UserId }, loadingOption))
 *     defineExpose({ start })
 *
 *     <ChartCard v-slot="{ data }" title="近期饮食" :loaded="card">…</ChartCard>
 */
export function doctorPatientDetailMixin<Answer>(
  emit: (event: 'finish', isLoaded: boolean) => void,
  load: (patient: DetailPatient) => Promise<Answer | undefined>,
  /** `editable`: the answer is what the card's fields change. */
  { editable = false } = {},
) {
  /** Whose card it is; undefined before the start. */
  const patient = shallowRef<DetailPatient>()
  const card = useLoaded(load, { editable, emit })

  function start(given: DetailPatient): Promise<boolean> {
    patient.value = given
    return card.start(given)
  }

  return { card, patient, start }
}
