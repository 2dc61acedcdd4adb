import { type GroupReference, patientGroupEndpoints } from '@/api/patientGroup'
import { RequestFailure } from '@/common/failure'
import { getNew, postNew } from '@/common/request'

/** When the answer gets lost, a list without the group tells that it was removed. */
export async function removeGroup({ wayId, dataId }: GroupReference): Promise<void> {
  try {
    await postNew(patientGroupEndpoints.delGroup, { wayId, dataId })
  } catch (failure) {
    if (!(failure instanceof RequestFailure) || failure.kind !== 'unanswered') throw failure
    const groups = await getNew(patientGroupEndpoints.getPatientGroups).catch(() => undefined)
    const isRemoved = groups?.every(
      ({ WayId, DataId }) => Number(WayId) !== Number(wayId) || String(DataId) !== String(dataId),
    )
    if (!isRemoved) throw failure
  }
}
