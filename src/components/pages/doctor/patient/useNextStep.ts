import { ref } from 'vue'
import type { PatientSummary } from '@/api/patientGroup'
import { nameWithRemark } from '@/api/patientRemark'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import { SendCard } from '@/common/chatClient'
import type { ChatCard } from '@/common/chatTypes'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import { BadQuery } from '@/platform/query'
import { useMassSending } from './useMassSending'

/** After a card was sent, the button rests for this long, even if sending has failed. */
const restMs = 5_000

/** One of those who were chosen. */
export type Receiver = Pick<PatientSummary, 'BbsuserId' | 'UserName' | 'UserRemark'>

const events = [
  ['patient_groupmass_message', 'patient_groupmass_report'],
  ['patient_patientmass_message', 'patient_patientmass_group'],
] as const

/**
 * What follows once many patients were chosen, by group (`dataType` 0) or one by one (1). A card (`type` 2) is sent at
 * once; for a text (0) or a questionnaire (1) the next screen opens.
 */
export function useNextStep({ type, cardData }: { type: 0 | 1 | 2; cardData?: ChatCard }, dataType: 0 | 1) {
  const screen = useScreen()
  const sendToMany = useMassSending(1)
  const isResting = ref(false)
  if (type === 2 && !cardData) throw new BadQuery('"cardData" is missing')

  async function goOn(receivers: readonly Receiver[]): Promise<void> {
    const selectData = receivers.map(({ BbsuserId }) => BbsuserId)
    if (type === 2) {
      if (!cardData) return
      isResting.value = true
      setTimeout(() => (isResting.value = false), restMs)
      return sendToMany(selectData, (ids) => SendCard(ids, [cardData]), cardData.Title)
    }
    trigger(umaAppDoctorEvent[events[dataType][type]])
    if (type === 1)
      return screen.open('/pages/doctor/patient/doctor-select-report/doctor-select-report', { dataType, selectData })
    const [first, ...others] = receivers
    const name = first && !others.length ? nameWithRemark(first.UserRemark, first.UserName ?? '') : undefined
    screen.open('/pages/doctor/patient/doctor-mass-message/doctor-mass-message', { dataType, selectData, name })
  }

  return { step: type === 2 ? '发送' : '下一步', goOn, isResting }
}
