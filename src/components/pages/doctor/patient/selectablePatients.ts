import { patientGroupEndpoints, type SelectablePatient } from '@/api/patientGroup'
import { getNew } from '@/common/request'

export type LetteredPatient = SelectablePatient & { letter: string }

/**
 * Patients who can get a mass message or, with a `dataId`, be members of that group. They are sorted by the letters of
 * their names.
 */
export async function loadSelectablePatients(wayId: number, dataId: string | null): Promise<LetteredPatient[]> {
  const { getGroupMemberManagePatients, getMassMessagePatients } = patientGroupEndpoints
  const [patients, { chineseToPinYinFirst }] = await Promise.all([
    dataId === null
      ? getNew(getMassMessagePatients, { wayId, dataId: 'null' })
      : getNew(getGroupMemberManagePatients, { wayId, dataId }),
    import('./chineseToPinYinFirst'),
  ])
  return patients
    .map((patient) => ({ ...patient, letter: chineseToPinYinFirst(patient.UserName) }))
    .sort((one, next) => Number(one.letter > next.letter) - Number(one.letter < next.letter))
}
