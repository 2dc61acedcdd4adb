import { shallowRef } from 'vue'
import type { TransferPatientInfo } from '@/api/patientInfo'
import { useLoaded } from '@/mixin/useLoaded'
import { fullPath, saveTemporaryFile } from '@/platform/files'

/** For the requests of a card: the screen that has started it hides the indicator once all cards have finished. */
export const loadingOption = { hideLoading: false } as const

interface CardEvents {
  (event: 'finish', isLoaded: boolean): void
  /** The path of a picture that the screen should offer to share. */
  (event: 'share', picture: string): void
}

/** On the ward tab the phone number comes with the patient, empty while the profile is not there. */
export type DetailPatient = TransferPatientInfo & { mobile?: string }

/**
 * A card on a patient's page. It loads what it shows of the patient with whom its screen starts it:
 *
 *     const emit = defineEmits<{ finish: [isLoaded: boolean]; share: [picture: string] }>()
 *     const { card, patient, start } = doctorPatientDetailMixin(emit, ({ UserId }) => post(…, { UserId }, loadingOption))
 *     defineExpose({ start })
 *
 *     <ChartCard v-slot="{ data }" title="近期饮食" :loaded="card">…</ChartCard>
 */
export function doctorPatientDetailMixin<Answer>(
  emit: CardEvents,
  load: (patient: DetailPatient) => Promise<Answer | undefined>,
  /** `editable`: the answer is what the card's fields change. */
  { editable = false } = {},
) {
  /** Whose card it is; undefined before the start. */
  const patient = shallowRef<DetailPatient>()
  const card = useLoaded(load, { editable, emit: emit as (event: 'finish', isLoaded: boolean) => void })

  function start(given: DetailPatient): Promise<boolean> {
    patient.value = given
    return card.start(given)
  }

  async function share(picture: Blob): Promise<void> {
    emit('share', fullPath(await saveTemporaryFile(picture)))
  }

  return { card, patient, start, share }
}
