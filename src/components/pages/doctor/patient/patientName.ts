import type { PatientSummary } from '@/api/patientGroup'
import { ownRemark } from '@/api/patientRemark'

const shownOfRemark = 6
const shownOfName = 8

type Named = Pick<PatientSummary, 'UserRemark' | 'UserName'>

/** How a patient is called: first the counselor's own remark, if there is one, then what else is known. */
export function patientName({ UserRemark, UserName }: Named, { isWhole = false } = {}): [name: string, also: string] {
  const remark = shorten(UserRemark, isWhole ? Infinity : shownOfRemark)
  const name = shorten(UserName, isWhole ? Infinity : shownOfName)
  return ownRemark(UserRemark) ? [remark, name] : [name, remark]
}

function shorten(text: string | null | undefined, most: number): string {
  const characters = [...String(text ?? '')]
  return characters.length > most ? `${characters.slice(0, most).join('')}...` : characters.join('')
}

/** The patients whose shortened names read like somebody else's. Only whole names tell them apart. */
export function findLookalikes<Patient extends Named>(patients: readonly Patient[]): ReadonlySet<Patient> {
  const byName = new Map<string, Patient[]>()
  for (const patient of patients) {
    if (!patient) continue // a broken row must not take the whole list with it
    const name = patientName(patient).join('\n')
    const namesakes = byName.get(name)
    if (namesakes) namesakes.push(patient)
    else byName.set(name, [patient])
  }
  const differ = (group: Patient[]) =>
    new Set(group.map((patient) => patientName(patient, { isWhole: true }).join('\n'))).size > 1
  return new Set([...byName.values()].filter(differ).flat())
}
