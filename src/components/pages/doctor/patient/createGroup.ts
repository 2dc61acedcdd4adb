import { type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import { RequestFailure } from '@/common/failure'
import { getNew, postNew } from '@/common/request'

/** When the answer gets lost, a group of this name that was not among the `known` ones tells that it was made. */
export async function createGroup(
  group: { name: string; openGroup: boolean },
  known: readonly PatientGroup[],
): Promise<void> {
  try {
    await postNew(patientGroupEndpoints.createGroup, group)
  } catch (failure) {
    if (!(failure instanceof RequestFailure) || failure.kind !== 'unanswered') throw failure
    const groups = await getNew(patientGroupEndpoints.getPatientGroups).catch(() => [])
    const isNew = ({ DataId }: PatientGroup) => !known.some((one) => one.DataId === DataId)
    if (!groups.some((one) => one.Way === group.name && isNew(one))) throw failure
  }
}
