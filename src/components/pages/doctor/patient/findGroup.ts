import { type GroupReference, type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import { getNew } from '@/common/request'

/** A group as the server lists it now; undefined when it is gone. */
export async function findGroup({ wayId, dataId }: GroupReference): Promise<PatientGroup | undefined> {
  const groups = await getNew(patientGroupEndpoints.getPatientGroups)
  return groups.find(({ WayId, DataId }) => Number(WayId) === Number(wayId) && Number(DataId) === Number(dataId))
}
