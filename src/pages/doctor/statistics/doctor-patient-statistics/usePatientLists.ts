import type { UmaEvent } from '@/common/analytics/umaEvent'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** The patients behind a figure. */
export interface PatientList {
  /** The subset that the server works out. */
  wayId: number
  /** The title above the list. */
  wayName: string
  event?: UmaEvent
}

export function usePatientLists() {
  const screen = useScreen()
  return {
    openList({ wayId, wayName, event }: PatientList): void {
      screen.open('/pages/doctor/patient/doctor-patient-more/doctor-patient-more', { wayId, wayName })
      if (event) trigger(event)
    },
  }
}
