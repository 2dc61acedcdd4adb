import { type GroupReference, patientGroupEndpoints, type SelectablePatient } from '@/api/patientGroup'
import { getNew } from '@/common/request'

export type LetteredPatient = SelectablePatient & { letter: string }

/** Those who can get a mass message, or with a `dataId` those who can be members of the group, by the letters of their names. */
export async function loadSelectablePatients(group: GroupReference): Promise<LetteredPatient[]> {
  const { getGroupMemberManagePatients, getMassMessagePatients } = patientGroupEndpoints
  const [patients, { chineseToPinYinFirst }] = await Promise.all([
    getNew(group.dataId === null ? getMassMessagePatients : getGroupMemberManagePatients, group),
    import('./chineseToPinYinFirst'),
  ])
  return patients
    .map((patient) => ({ ...patient, letter: chineseToPinYinFirst(patient.UserName) }))
    .sort((one, next) => Number(one.letter > next.letter) - Number(one.letter < next.letter))
}
