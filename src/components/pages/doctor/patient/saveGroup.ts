import { type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import { RequestFailure } from '@/common/failure'
import { getNew, postNew } from '@/common/request'

interface GroupEntry {
  name: string
  /** The other members of the counselor's team see the group. */
  openGroup: boolean
}

/** Makes a group, or renames the one of this id. When the answer gets lost, the list of groups tells whether it was done. */
export async function saveGroup({ name, openGroup }: GroupEntry, dataId?: string): Promise<void> {
  const isSaved = ({ Way, DataId }: PatientGroup) => Way === name && (dataId === undefined || String(DataId) === dataId)
  try {
    if (dataId === undefined) await postNew(patientGroupEndpoints.createGroup, { name, openGroup })
    else await postNew(patientGroupEndpoints.updateGroupName, { name, dataId, openGroup })
  } catch (failure) {
    const isUnknown = failure instanceof RequestFailure && failure.kind === 'unanswered'
    if (!isUnknown || !(await getNew(patientGroupEndpoints.getPatientGroups).catch(() => [])).some(isSaved))
      throw failure
  }
}
