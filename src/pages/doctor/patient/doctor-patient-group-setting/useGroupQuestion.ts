import type { GroupReference } from '@/api/patientGroup'
import { findGroup } from '@/components/pages/doctor/patient/findGroup'
import { useScreen } from '@/platform/page'

/**
 * Asks before a setting is applied to all patients of a group. The question names the group and says how many patients
 * it has.
 */
export function useGroupQuestion(group: GroupReference, name: string) {
  const screen = useScreen()

  return async function isWanted(what: string, values: readonly string[]): Promise<boolean> {
    const { PatientsCount } = (await findGroup(group)) ?? {}
    const patients = PatientsCount === undefined ? '所有患者' : `${PatientsCount}位患者`
    const content = [`该组${patients}的${what}都会改为`, ...values].join('\n')
    return screen.showModal({ title: name, content, confirmText: '确认应用' })
  }
}
