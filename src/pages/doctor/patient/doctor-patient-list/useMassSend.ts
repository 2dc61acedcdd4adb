import { ref } from 'vue'
import type { PatientGroup } from '@/api/patientGroup'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

const messageEvents = ['patient_group_mass', 'patient_custom_mass', 'patient_list_mass'] as const

/**
 * Starts a message or a follow-up for many patients. On the tabs with groups the counselor chooses groups, on the
 * others single patients.
 */
export function useMassSend(tab: () => number, groupsOfTab: () => readonly PatientGroup[] | undefined) {
  const screen = useScreen()
  const isSheetOpen = ref(false)

  function send(type: 0 | 1): void {
    isSheetOpen.value = false
    const event = type === 1 ? 'patient_group_mass_report' : messageEvents[tab()]
    if (event) trigger(umaAppDoctorEvent[event])
    const group = groupsOfTab()
    if (group) screen.open('/pages/doctor/patient/doctor-select-group/doctor-select-group', { group, type })
    else screen.open('/pages/doctor/patient/doctor-select-patient/doctor-select-patient', { type })
  }

  return { isSheetOpen, send }
}
